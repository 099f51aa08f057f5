// The small windows that tell the player of a change to the VIP membership.
#pragma once

#include "commerce/vip/vip_benefits.h"
#include "ui/kit/marks.h"
#include "ui/screens/keys.h"
#include "ui/screens/screen_in_use.h"
#include "ui/window.h"

// Tells that the membership has ended, and what renewing it brings.
class VipExpireWindow final : public GameScreen::Window {
 public:
  void Show() override;
  void OnClick();

 private:
  void Defaults() override { _renewalRewards.resize(3); }
  void Wire(Wiring& w) override;

  Ref<Text> _levelText;
  Ref<PremiumRewardsFill> _benefits;
  Ref<VipShortcuts> _shortcuts;
  Ref<SceneObject> _freeTrialMark, _renewal;
  std::vector<Ref<ui::RewardTile>> _renewalRewards;
  FIELDS_AND(GameScreen::Window, _levelText, _benefits, _shortcuts, _freeTrialMark, _renewal,
             _renewalRewards)
};

// Announces a new VIP level.
class VipLevelUpWindow final : public GameScreen::Window {
 public:
  void Show() override;
  void GoToVipClubScreen();

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _levelText;
  Ref<PremiumRewardsFill> _benefits;
  FIELDS_AND(GameScreen::Window, _levelText, _benefits)
};

// Warns of the coupon that runs out first, if one runs out within three days.
class VipRewardExpireWindow final : public GameScreen::Window {
 public:
  // Chooses the coupon; false if there is none. The window follows the profile by itself, and
  // closes when its last coupon has run out.
  bool FiltrateCoupon();
  void Refresh();
  void Show() override;
  void GoToWarehouse();
  void GoToActiceVip();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;

  Ref<Text> _couponTitle;
  Ref<Image> _couponPicture;
  Ref<ui::TimerChip> _timeLeft;
  Ref<Button> _inventoryButton, _activateButton;
  FIELDS_AND(GameScreen::Window, _couponTitle, _couponPicture, _timeLeft, _inventoryButton,
             _activateButton)
};

// Shows VIP points, or the piggy bank's gems, arriving in the garage, and then closes itself. It
// lets all taps through.
class VipPointAnimPopup final : public GameScreen::Window, public GameScreen::IPassingWindow {
 public:
  void SetWaitTime(float seconds) { waitTime = seconds; }
  void Show() override;

 private:
  Routine OpenAnim();
  void StartVipIconAnim();
  void StartPiggyBankAnim();

  float waitTime = 0;
  bool isGoldPointAnimPopup = false;
  Ref<SceneObject> _arrival;
  FIELDS_AND(GameScreen::Window, isGoldPointAnimPopup, _arrival)
};

// Tells how many hours of VIP a pack gives.
class ObtainVIPWindow final : public GameScreen::Window {
 public:
  void TakeAdvise(const PackItemData& pack);
  void GotoMainSc();

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _message;
  FIELDS_AND(GameScreen::Window, _message)
};

namespace Windows {
inline const ui::Key<VipPointAnimPopup> GoldPointAnimPopup{"GoldPointAnimPopup"};
}  // namespace Windows
