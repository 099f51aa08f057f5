// A coupon replaces a buyable by a cheaper copy, before the order is made.
#pragma once

#include <deque>
#include <memory>

#include "data/store/buyable.h"

struct ICouponifiable {
  virtual ~ICouponifiable() = default;
  // Whether this is such a copy.
  virtual bool Couponified() const = 0;
  virtual UniqueId CashCouponId() const = 0;
  virtual void SetCashCouponId(UniqueId id) = 0;
};

struct ICouponizer {
  virtual ~ICouponizer() = default;
  // The cheaper copy; null when the coupon is not for this buyable.
  virtual std::shared_ptr<IBuyable> Couponfy(const IBuyable& original) const = 0;
};

struct IExpirableCoupon {
  virtual ~IExpirableCoupon() = default;
  virtual DateTime ExpireTime() const = 0;
  virtual void SetExpireTime(DateTime time) = 0;
  virtual TimeSpan Duration() const = 0;
};

// The coupons that wait behind the active one. They run back to back, also while the player is
// away.
class ExpirableCouponQueue {
 public:
  using Coupon = std::shared_ptr<IExpirableCoupon>;

  ExpirableCouponQueue() = default;
  explicit ExpirableCouponQueue(const std::vector<Coupon>& coupons)
      : _coupons(coupons.begin(), coupons.end()) {}

  auto begin() const { return _coupons.begin(); }
  auto end() const { return _coupons.end(); }
  int Count() const { return static_cast<int>(_coupons.size()); }

  void Enqueue(Coupon coupon) { _coupons.push_back(std::move(coupon)); }
  // Adds the coupon to the queue. Returns the coupon that is active afterwards: still `active`,
  // unless that is null or has expired.
  [[nodiscard]] Coupon Enqueue(DateTime now, Coupon active, Coupon coupon);
  // Starts the next coupon at the end of `lastExpired`, or now, and skips those whose time has
  // passed.
  Coupon DequeNextValid(DateTime now, const IExpirableCoupon* lastExpired);

 private:
  std::deque<Coupon> _coupons;
};
