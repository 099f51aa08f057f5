// The small windows that tell the player of a change to the VIP membership.
#pragma once

#include "ui/screens/keys.h"
#include "ui/window.h"

// Tells that the membership has ended, and what renewing it brings.
class VipExpireWindow final : public GameScreen::Window {};

// Announces a new VIP level.
class VipLevelUpWindow final : public GameScreen::Window {};

// Warns of the coupon that runs out first, if one runs out within three days.
class VipRewardExpireWindow final : public GameScreen::Window {
 public:
  // Chooses the coupon; false if there is none. The window follows the profile by itself.
  bool FiltrateCoupon();
  void Refresh() { FiltrateCoupon(); }
};

// Shows VIP points, or the piggy bank's gems, arriving in the garage, and then closes itself.
class VipPointAnimPopup final : public GameScreen::Window {
 public:
  void SetWaitTime(float seconds) { waitTime = seconds; }

 private:
  float waitTime = 0;
};

namespace Windows {
inline const ui::Key<VipPointAnimPopup> GoldPointAnimPopup{"GoldPointAnimPopup"};
}  // namespace Windows
