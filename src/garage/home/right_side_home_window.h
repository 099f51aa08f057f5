#pragma once

#include "ui/kit/marks.h"
#include "ui/window.h"

class TankCustomsItem;

// Beside the tank on the home screen: how long its pattern and its decal still last, and likewise
// the player's VIP coupons and his medal of the week; and a video that pays gems.
class RightSideHomeWindow final : public GameScreen::Window {
 public:
  void UpdateCustomsInfo();
  void UpdateCoupons();
  void UpdateMedal();
  void WatchAds();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void UpdateWatchAds();

  Ref<Button> _patternExpiration, _decalExpiration, _discountCoupon, _gemCoupon, _weekMedal,
      _watchAdsOnlyButton;
  Ref<Text> _couponGems, _videoReward;
  Ref<Image> _pattern, _decal, _medal;
  Ref<ui::TimerChip> _patternExpirationText, _decalExpirationText, _discountCouponTime,
      _gemCouponTime, _weekMedalTime;
  FIELDS_AND(GameScreen::Window, _patternExpiration, _decalExpiration, _discountCoupon, _gemCoupon,
             _weekMedal, _pattern, _decal, _medal, _patternExpirationText, _decalExpirationText,
             _discountCouponTime, _gemCouponTime, _weekMedalTime, _couponGems, _watchAdsOnlyButton,
             _videoReward)
};
