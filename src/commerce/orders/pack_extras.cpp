/*
 * Adds to the buyer's profile what a pack order brings besides its contents, and finds the store
 * pack that sells a given ammunition. The booking runs in a fixed order: promotion bonus, coupon,
 * inventory request, conjoined offer. It works from the order's item, which is tested for its type
 * at each step, so an order for something other than a pack passes through without effect. The
 * search only reads the catalogue.
 */
#include "commerce/orders/pack_extras.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "data/activity/activity.h"
#include "data/gear/ammo_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/promotion_bonus.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/order.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace {

// Chests of a promotion are not booked here, because they are part of the server's answer.
void BookPromotion(User::LocalProfile& buyer, const PackItem& pack, int count) {
  const User::Activity& activity = App::Activity();
  const UniqueId id = pack.UniqueId();
  const PackCategory category = pack.Category();
  // The id alone is not enough: each category has its own promotion check, and a pack of another
  // category gets no bonus.
  if (category == PackCategory::Ammo && activity.IsActiviteAmmoPromotionFunc(id)) {
    const auto shells = pack.FirstClaimable<ItemPack>();
    // The pack's first stack is added once per pack bought: a count of 3 adds it three times.
    // Without a stack the loop starts at 0, so `shells` is not dereferenced.
    for (int left = shells ? count : 0; left > 0; --left) buyer.Inventory().Add(*shells);
  } else if ((category == PackCategory::SoftCurrency && activity.IsActiviteSoftPromotion(id)) ||
             (category == PackCategory::HardCurrency && activity.IsActiviteHardPromotion(id))) {
    buyer.ApplyChange(
        CurrencyChange(PromotionBonus(pack.SoftCurrencyReward(), activity.DoubleDiscountSoft()),
                       PromotionBonus(pack.HardCurrencyReward(), activity.DoubleDiscountHard())));
    Log::Debug("<color=#00FF00>buy soft hardCurrency Promotion {}</color>", pack.Title());
  }
}

// An empty cash coupon id means that the other kind of discount made the pack cheaper. Then only
// the event is raised and the inventory stays as it is.
void UseUpCoupon(User::LocalProfile& buyer, const PackDiscountItem& pack) {
  if (pack.CashCouponId().IsEmpty()) return App::GameEventsController().Discount();
  App::GameEventsController().CashCoupon();
  // The coupon may already be gone from the inventory, and then nothing is removed. `Remove` gets
  // a copy, because `held` points into the inventory that is being changed.
  if (const auto* held = buyer.ConsumableInventory().Find(pack.CashCouponId()))
    buyer.ConsumableInventory().Remove(User::ConsumableInventory::Item(*held));
}

}  // namespace

void BookPackExtras(User::LocalProfile& buyer, const StoreOrder& order) {
  // Both casts give null for an item of another type, and the second also accepts the null of the
  // first.
  const auto* pack = dynamic_cast<const PackItem*>(order.Buyable().get());
  const auto* cheaper = dynamic_cast<const PackDiscountItem*>(pack);
  // Promotions are looked up by the original pack's id, and the bonus is calculated from its
  // rewards, not from those of the cheaper copy.
  if (pack)
    BookPromotion(buyer, cheaper ? *cheaper->OriginalPackItem() : *pack, order.Terms().count);
  if (cheaper) UseUpCoupon(buyer, *cheaper);
  // Timed items are in the server's inventory, which must be fetched again. Payments with real
  // money have already been reported to the server by billing.
  const bool hadCoupon = cheaper && !cheaper->CashCouponId().IsEmpty();
  // The two reasons to fetch are joined in one condition, so a pack bought with money and a coupon
  // sends one request.
  const bool paidWithMoney = order.Currency() == Currency::Iap;
  // After a purchase with points, the inventory is fetched in any case.
  if (paidWithMoney || (hadCoupon && order.Currency() != Currency::PointCurrency))
    App::GetMetagameHandlerClient().GetInventory();
  if (const auto* offer = dynamic_cast<const RemoteOfferItem*>(order.Buyable().get()))
    buyer.AppChangeConjoinedPackTool(offer->Pack());
}

Def<PackItemData> StorePackOf(const Def<AmmoData>& ammo) {
  // Ammunition is compared by id. A factory of another kind fails the cast and does not match.
  const auto holdsIt = [&](const Def<ClaimableFactoryData>& factory) {
    const auto shells = factory.As<AmmoFactoryData>();
    return shells && IdOf(shells->Ammo()) == IdOf(ammo);
  };
  Def<PackItemData> found;
  for (const Def<PackItemData>& pack : App::Packs()) {
    const auto& contents = pack->ClaimablesFactories();
    const bool sellsIt = pack->Category() == PackCategory::Ammo && !pack->InGamePurchase() &&
                         std::ranges::any_of(contents, holdsIt);
    // The `<=` lets a later pack replace an equal one: of matching packs with 3, 2 and 2 items,
    // the third is taken.
    if (sellsIt && (!found || contents.size() <= found->ClaimablesFactories().size())) found = pack;
  }
  return found;
}
