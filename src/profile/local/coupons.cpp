/*
 * Keeps one active coupon of each of two kinds, with a queue of pending ones behind it, and picks
 * the cash coupon to use. A new coupon is handed to its queue together with the active one, and
 * whichever the queue answers with becomes active.
 */
#include "data/packs/coupon_data.h"
#include "profile/local/state.h"

namespace User {
namespace {

// Answers with the coupon that is active afterwards.
template <class Coupon>
std::shared_ptr<Coupon> Enqueue(ExpirableCouponQueue& queue, std::shared_ptr<Coupon> active,
                                std::shared_ptr<Coupon> coupon) {
  // The queue works on a base type, so its answer is cast back; a null answer stays null and
  // clears the active coupon.
  return std::dynamic_pointer_cast<Coupon>(
      queue.Enqueue(ServerClock::Now(), std::move(active), std::move(coupon)));
}

}  // namespace

const std::shared_ptr<DiscountCouponItem>& LocalProfile::DiscountCoupon() const {
  return _state->discountCoupon;
}

void LocalProfile::SetDiscountCoupon(std::shared_ptr<DiscountCouponItem> coupon) {
  // Setting the coupon that is already active raises nothing.
  if (Changes(_state->discountCoupon, std::move(coupon))) DiscountCouponChanged.Raise();
}

const std::shared_ptr<HcRewardCouponItem>& LocalProfile::HcRewardCoupon() const {
  return _state->hcRewardCoupon;
}

void LocalProfile::SetHcRewardCoupon(std::shared_ptr<HcRewardCouponItem> coupon) {
  if (Changes(_state->hcRewardCoupon, std::move(coupon))) HcRewardCouponChanged.Raise();
}

ExpirableCouponQueue& LocalProfile::PendingDiscountCoupons() const {
  return _state->pendingDiscountCoupons;
}
ExpirableCouponQueue& LocalProfile::PendingHcRewardCoupons() const {
  return _state->pendingHcRewardCoupons;
}

void LocalProfile::QueueCoupon(std::shared_ptr<DiscountCouponItem> coupon) {
  SetDiscountCoupon(Enqueue(PendingDiscountCoupons(), DiscountCoupon(), std::move(coupon)));
}

void LocalProfile::QueueCoupon(std::shared_ptr<HcRewardCouponItem> coupon) {
  SetHcRewardCoupon(Enqueue(PendingHcRewardCoupons(), HcRewardCoupon(), std::move(coupon)));
}

UniqueId LocalProfile::DiscountCashCouponId() const {
  using Coupon = User::ConsumableInventory::Item;
  const auto held = ConsumableInventory().ToDictionary()[Coupon::ConsumableType::CashCoupon];
  UniqueId& chosen = _state->chosenCashCoupon;
  if (!chosen.IsEmpty()) {
    // A choice lasts only while the coupon is still held. Once it is gone, this call clears it and
    // answers with an empty id, and later calls reach the automatic pick below.
    if (std::ranges::count(held, chosen, &Coupon::id) == 0) chosen = {};
    return chosen;
  }
  // The empty check also protects std::ranges::min, which needs at least one element.
  if (held.empty() || (DiscountCoupon() && HasVip())) return {};
  // Takes the coupon that runs out first: of two with 2 and 5 days left, the one with 2.
  return std::ranges::min(held, {}, &Coupon::expiresAt).id;
}

void LocalProfile::SetDiscountCashCouponId(UniqueId id) { _state->chosenCashCoupon = id; }

}  // namespace User
