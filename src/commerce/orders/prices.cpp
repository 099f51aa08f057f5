// What things cost the player.
#include "app/catalogue.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "data/packs/coupon_data.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tanks/tank_upgrades.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/local_profile.h"

namespace {

// Without a value, `DueFor` calculates the price with no VIP factor. Both the VIP status and a
// level are needed, because the factor is stored in the level.
std::optional<float> VipFactorOf(const User::LocalProfile& player) {
  if (!player.HasVip() || !player.VipLevel()) return std::nullopt;
  return player.VipLevel()->PurchaseVipDiscount();
}

// Goes from the id to the held coupon, from there to its data, and from the data to a cheaper copy
// of the item. If a link is missing, the result is null.
std::shared_ptr<IBuyable> WithCashCoupon(const IBuyable& item, UniqueId couponId) {
  const auto* held = App::UserProfile().ConsumableInventory().Find(couponId);
  const Def<PackCouponData> coupon =
      held ? App::IapDiscountCashCoupons().Get(held->itemId) : nullptr;
  const std::shared_ptr<IBuyable> copy = coupon ? coupon->CreateItem()->Couponfy(item) : nullptr;
  // `UseUpCoupon` later reads the id from the bought pack to find the coupon that it has to
  // remove.
  if (auto* marked = dynamic_cast<ICouponifiable*>(copy.get())) marked->SetCashCouponId(couponId);
  return copy;
}

}  // namespace

// The profile is asked, not the item, so that the player's own conditions can enter the info. The
// four getters below build on this.
BuyableInfo Store::GetBuyableInfo(const IBuyable& item) const {
  return App::UserProfile().GetBuyableInfo(item);
}

Currency Store::GetBestCurrencyForBuyable(const IBuyable& item) const {
  return GetBuyableInfo(item).Currency();
}

Currency Store::CurrencyPayType(const IBuyable& item) const {
  return GetBuyableInfo(item).CurrencyPayType();
}

Currency Store::CurrencyPayTypeCanHasHard(const IBuyable& item) const {
  return GetBuyableInfo(item).CurrencyPayTypeCanHasHard();
}

int Store::GetCostForBuyable(const IBuyable& item) const {
  return GetBuyableInfo(item).ShownCost();
}

// A count is accepted only for items that can be bought several at a time, and is at least 1: a
// count of 0 becomes 1. For other items `count` is ignored and the default of `Terms` stays.
Terms Store::TermsFor(const IBuyable& item, int count) const {
  Terms terms;
  const auto* identified = dynamic_cast<const IUniquelyIdentified*>(&item);
  terms.multi = identified && CanBuyMultiple(identified->UniqueId());
  if (terms.multi) terms.count = std::max(count, 1);
  // The chosen discount card affects part upgrades only.
  if (dynamic_cast<const BuyablePartUpgrade*>(&item)) {
    if (const auto card = App::PartUpgradeItemManager().ChosenDiscountCard())
      terms.card = card->Discount();
  }
  return terms;
}

// Both forms of `GetDue` end here, so a price that is shown and the price of an order follow the
// same calculation.
std::optional<Due> Store::DueOn(const IBuyable& item, Currency currency, const Terms& terms) const {
  return DueFor(GetBuyableInfo(item), currency, terms, VipFactorOf(App::UserProfile()));
}

std::optional<Due> Store::GetDue(const IBuyable& item, Currency currency, int count) const {
  return DueOn(item, currency, TermsFor(item, count));
}

// Uses the terms kept in the order, not the count or card that is chosen now.
std::optional<Due> Store::GetDue(const StoreOrder& order) const {
  return DueOn(*order.Buyable(), order.Currency(), order.Terms());
}

Store::BuyablePtr Store::Couponfy(const BuyablePtr& item) const {
  if (!item) return nullptr;
  const IBuyer& buyer = App::UserProfile();
  // A cash coupon goes before the VIP's coupon. If it doesn't fit the item, the result is null and
  // the other coupon is not tried.
  if (const UniqueId cash = buyer.DiscountCashCouponId(); !cash.IsEmpty())
    return WithCashCoupon(*item, cash);
  // A used coupon has expired, but stays in the profile until the next frame.
  const auto& coupon = buyer.DiscountCoupon();
  return buyer.HasVip() && coupon && coupon->ExpireTime() > _now ? coupon->Couponfy(*item)
                                                                 : nullptr;
}

// An item that was not bought yet has no entry, which counts as 0.
int Store::GetBuyablePurchaseCount(const IBuyableLimit& limit) const {
  const int* count = App::UserProfile().PurchaseCounts().Find(limit.PurchaseId());
  return count ? *count : 0;
}

int Store::GetBuyableRemainingPurchases(const IBuyableLimit& limit) const {
  // With a maximum of 5 and 2 purchases, 3 remain. The result is not clamped, so it is negative if
  // the count exceeds the maximum.
  return limit.MaxPurchases() - GetBuyablePurchaseCount(limit);
}
