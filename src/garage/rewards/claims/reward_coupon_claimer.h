#pragma once

#include "app/managers.h"
#include "engine/time/date_time.h"

class DailyMissionReward;

// Claims a VIP's coupon for gems. It lives with the garage.
class RewardCouponClaimer final : public Component {
 public:
  // Does nothing without VIP or without an active coupon, nor within 2 s of the last try. `place`
  // is the badge beside the coupon that the player has tapped. It must not be a part of what is
  // hidden when the coupon is gone.
  void ClaimHcRewardCoupon(Ref<DailyMissionReward> place = {});

 private:
  DateTime _lastRequestTime;
};
