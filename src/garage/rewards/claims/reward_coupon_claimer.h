#pragma once

#include "app/managers.h"
#include "engine/time/date_time.h"

// Claims a VIP's coupon for gems. It lives with the garage.
class RewardCouponClaimer final : public Component {
 public:
  // Does nothing without VIP or without an active coupon, nor within 2 s of the last try.
  void ClaimHcRewardCoupon();

 private:
  DateTime _lastRequestTime;
};
