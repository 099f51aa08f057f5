/*
 * Presents a paid pack: currency amounts go into the obtain popup, and the chest, if the pack has
 * one, goes to the chest opening. `DeliverRewards` hands the pack to the controller of pushed
 * chests and starts the routine, which waits for a chest from the receipt and for a popup that is
 * still open.
 */
#include "commerce/offers/personal/tier_offer_rewards_deliver_controller.h"

#include "commerce/purchase_analytics.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/chests/chest_data.h"
#include "data/packs/pack_item_data.h"
#include "data/store/iap_id.h"
#include "garage/chests/chest_contents.h"
#include "garage/chests/opening/chest_delivered_by_push_controller.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "ui/screens/keys.h"

LIVES_WITH_GARAGE(TierOfferRewardsDeliverController);

void TierOfferRewardsDeliverController::DeliverRewards(const Def<PackItemData>& pack, int hard,
                                                       int soft, int tech,
                                                       std::function<void()> finished) {
  auto& deliveries = App::Get<ChestDeliveredByPushController>();
  if (const auto* pushed = deliveries.CurrentChest())
    Analytics::TierOfferChestRewards(Analytics::ChestOf(pushed->chestRewards));
  deliveries.HandleChestReward(pack, 0);
  Start(Deliver(pack, {hard, soft, tech}, std::move(finished)));
}

// The pack and the callback are taken by value because the routine outlives the call that started
// it.
Routine TierOfferRewardsDeliverController::Deliver(Def<PackItemData> pack, App::PackAmounts amounts,
                                                   std::function<void()> finished) {
  // Caps the wait. If no chest has arrived by then, the last branch below still shows the amounts.
  constexpr double kLongestWaitForReceipt = 10;
  const Def<ChestData> chest = ChestOfPack(pack);
  const auto view = ui::Get<ChestOpeningView>();
  co_await Seconds{1};
  // The chest of a pack that costs no real money is not pushed. It comes with the receipt, which
  // hands it to the view.
  if (chest && !pack->BaseStoreInfo().IapId()) {
    const RealTime end = Time::Real() + kLongestWaitForReceipt;
    co_await WaitUntil([&] { return view->RewardsReceived() || Time::Real() >= end; });
  }
  // An open popup would drop the amounts when it closes.
  co_await WaitWhile(ObtainItemPopupView::IsOnScreen);

  const auto popup = ui::Get<ObtainItemPopupView>();
  amounts.ShowIn(popup->ObtainData);
  auto& deliveries = App::Get<ChestDeliveredByPushController>();
  // A pushed chest takes precedence over one that the receipt gave to the view. Without either,
  // the popup finishes by itself.
  if (chest && deliveries.CurrentChest())
    deliveries.StartChestOpeningAnimation(pack, 0, true);
  else if (chest && view->RewardsReceived())
    view->ShowChestView(chest, true, true);
  else
    popup->FinishAdd();
  // The displays above are not awaited, so this runs as soon as one has been started.
  if (finished) finished();
}
