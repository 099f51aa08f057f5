#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "profile/fwd.h"
#include "ui/kit/marks.h"
#include "ui/window.h"

class DailyMissionReward;

// Beside the left panel on the home screen: the player's way to the next VIP level, the running
// coupons, and the medal that lasts until the league's reset. The entry to the missions is
// optional, because the left panel has one.
class GarageSideBar final : public GameScreen::Window {
 public:
  static bool ShouldShowVipPanel();

  void Show() override;
  void OnDailyMissionUpdated();
  void PressedVip();
  // Collects the gems for a member, and shows any other player what the coupon is.
  void PressedRewardCoupon();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void Follow(User::LocalProfile& profile);
  void OnSomeCouponChanged();
  void OnVipLevelChanged();
  void OnVipEndingDateChanged();
  // The medal that the player wears until the league's reset.
  void ShowMedal();

  bool _viewdCoupons = false;

  Ref<Button> _vipInfoPanel, _goToCouponsWindow, _discountCouponButton, _hcRewardCouponButton,
      _tournamentMedalPanel;
  Optional<Button> _dailyMissionContentButton;
  Optional<SceneObject> _newMissionWarning;
  Ref<SceneObject> _vipProgress, _maxedOutUI;
  Ref<DailyMissionReward> _hcRewardAnim;
  Ref<Image> _vipIcon, _vipLevelSlider, _tournamentMedal;
  Ref<Text> _currentVipLevel, _nextVipLevel, _couponDiscountBenefit, _couponHcRewardBenefit,
      _medalName;
  Ref<ui::TimerChip> _couponDiscountTimeLeft, _couponHcRewardTimeLeft, _timeLeftTournament;
  FIELDS_AND(GameScreen::Window, _vipInfoPanel, _goToCouponsWindow, _discountCouponButton,
             _hcRewardCouponButton, _tournamentMedalPanel, _dailyMissionContentButton,
             _newMissionWarning, _vipProgress, _maxedOutUI, _hcRewardAnim, _vipIcon,
             _vipLevelSlider, _tournamentMedal, _currentVipLevel, _nextVipLevel,
             _couponDiscountBenefit, _couponHcRewardBenefit, _medalName, _couponDiscountTimeLeft,
             _couponHcRewardTimeLeft, _timeLeftTournament)
};
