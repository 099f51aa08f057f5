/*
 * Keeps waiting coupons in order and fixes each one's end only when its turn comes.
 */
#include "data/store/coupons.h"

ExpirableCouponQueue::Coupon ExpirableCouponQueue::Enqueue(DateTime now, Coupon active,
                                                           Coupon coupon) {
  Enqueue(std::move(coupon));
  return active && active->ExpireTime() > now ? active : DequeNextValid(now, nullptr);
}

ExpirableCouponQueue::Coupon ExpirableCouponQueue::DequeNextValid(
    DateTime now, const IExpirableCoupon* lastExpired) {
  DateTime end = lastExpired ? lastExpired->ExpireTime() : now;
  while (!_coupons.empty()) {
    Coupon coupon = std::move(_coupons.front());
    _coupons.pop_front();
    // Skipped coupons use up their time too: two of 1 hour, begun 90 minutes ago, leave the second
    // 30 minutes.
    end += coupon->Duration();
    coupon->SetExpireTime(end);
    if (now <= end) return coupon;
  }
  return nullptr;
}
