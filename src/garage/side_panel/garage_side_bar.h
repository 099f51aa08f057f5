#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "profile/fwd.h"
#include "ui/window.h"

class DailyMissionReward;

// A compact panel with the player's VIP level, the running coupons, the entry to the missions and
// the medal that lasts until the league's reset. On the home screen, `GarageLeftPanel` and
// `RightSideHomeWindow` show these.
class GarageSideBar final : public GameScreen::Window {
 public:
  static bool ShouldShowVipPanel();
  // The medal that the player wears until the league's reset, or null.
  static Def<MedalData> LeagueMedal();

  void Show() override;
  void OnDailyMissionUpdated();
  void PressedVip();
  void PressedRewardCoupon();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void Follow(User::LocalProfile& profile);
  void OnSomeCouponChanged();
  void OnVipLevelChanged();
  void OnVipEndingDateChanged();
  void ShowMedal();

  bool _viewdCoupons = false;

  Ref<Button> _vipInfoPanel, _dailyMissionContentButton, _hcRewardCouponButton;
  Ref<SceneObject> _newMissionWarning, _vipProgress, _maxedOutUI, _goToCouponsWindow,
      _discountCouponButton, _tournamentMedalPanel;
  Ref<DailyMissionReward> _hcRewardAnim;
  Ref<Image> _vipIcon, _vipLevelSlider, _tournamentMedal;
  Ref<Text> _currentVipLevel, _nextVipLevel, _couponDiscountBenefit, _couponDiscountTimeLeft,
      _couponHcRewardBenefit, _couponHcRewardTimeLeft, _medalName, _timeLeftTournament;
  FIELDS_AND(GameScreen::Window, _vipInfoPanel, _dailyMissionContentButton, _hcRewardCouponButton,
             _newMissionWarning, _vipProgress, _maxedOutUI, _goToCouponsWindow,
             _discountCouponButton, _hcRewardAnim, _tournamentMedalPanel, _vipIcon, _vipLevelSlider,
             _tournamentMedal, _currentVipLevel, _nextVipLevel, _couponDiscountBenefit,
             _couponDiscountTimeLeft, _couponHcRewardBenefit, _couponHcRewardTimeLeft, _medalName,
             _timeLeftTournament)
};
