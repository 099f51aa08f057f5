/*
 * Sells an offer's pack and then shows what it brought. Both ways of buying end in one `Purchase`,
 * which hands the same callback to success and to failure, so a callback must look at the order
 * before it treats the pack as bought. The display functions start after that, from the offer and
 * the chests that the server has sent.
 */
#include "commerce/offers/offer_purchase.h"

#include "app/session.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/orders/purchase.h"
#include "data/chests/chest_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "garage/chests/opening/chest_delivered_by_push_controller.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/new_tank.h"

void App::BuyOfferedPack(std::shared_ptr<BuyablePackItem> item, Currency currency,
                         OfferResult finished) {
  Purchase(&GetInstance(), {.item = std::move(item),
                            .currency = currency,
                            .ask = Ask::Never,
                            .source = "Offer",
                            .paid = finished,
                            .failed = finished});
}

void App::BuyAsOfferPopup(std::shared_ptr<BuyablePackItem> item, Currency currency,
                          OfferResult finished) {
  // `item` is copied and not moved: the order in which arguments are evaluated is unspecified, so
  // a move could leave the lambda with a null pointer.
  BuyOfferedPack(item, currency, [item, finished](const OrderPtr& order) {
    if (!order->IsFaulted() && !order->IsCancelled()) {
      // A remote offer is shown with its receipt or its payment.
      if (const auto* pack = dynamic_cast<const PackItem*>(item.get()))
        DeliverRewardsDisplay(*pack);
      // The pack's id tells whether this was the daily deal, so the sale of another offer does not
      // mark the deal as bought.
      if (RemoteOffersManager().GetDailyDealOfferByPackId(item->UniqueId()))
        RemoteOffersManager().NoteDailyDealBought();
      UserOffersManager().RefreshOffers(nullptr, true, 0);
    }
    if (finished) finished(order);
  });
}

void App::ShowOfferPrizes(const RemoteOfferData& offer,
                          std::span<const HandlerResponses::ChestRewards> chests) {
  SetPackRewardDisplay(offer.Pack(), ChestRewardsCumulative(chests));
  const auto tank = offer.FirstFactory<TankFactoryData>();
  if (tank && tank->Info()._tankData) Rewards::PresentNewTank(tank->Info()._tankData, true);
}

void App::ShowPaidOffer(const RemoteOfferData& offer) {
  std::vector<HandlerResponses::ChestRewards> pushed;
  if (auto* deliveries = Find<ChestDeliveredByPushController>()) {
    for (const auto& factory : offer.ClaimablesFactories()) {
      const auto chest = factory.As<ChestFactoryData>();
      // A factory that makes no chest, or whose chest has not been pushed, adds nothing, so
      // `pushed` can be shorter than the list of factories or empty.
      if (const auto found = chest ? deliveries->Take(IdOf(chest->ChestData())) : std::nullopt)
        pushed.push_back(*found);
    }
  }
  ShowOfferPrizes(offer, pushed);
}

void App::DeliverChestIfPushReceived(const BuyablePackItem& item) {
  const Def<PackItemData> pack = item.Data().As<PackItemData>();
  auto* deliveries = Find<ChestDeliveredByPushController>();
  if (!pack || !deliveries || !deliveries->CurrentChest()) return;
  deliveries->HandleChestReward(pack, 0);
  deliveries->StartChestOpeningAnimation(pack, 0, false);
}
