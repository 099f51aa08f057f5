// The VIP club. See docs/vip.md.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

// The player's VIP level, the benefits of every level, and the daily box.
class VipLevelInfoWindow final : public GameScreen::Window {
 public:
  // The names of gates that open once a day.
  static constexpr std::string_view VipWindowdailyShow = "VipClubWindow";
  static constexpr std::string_view DiscountWindow = "DiscountWindow";
  static constexpr std::string_view MaxVipPointTips = "VipPointIsFull";

  // The static functions do not need the window to be built.
  // Collects today's VIP points for logging in, if they are due.
  static void VipPointUp();
  // Whether there are coupons that the player has not looked at.
  static bool HasDiscount();
  // Whether a new local day has begun since the last daily box was claimed.
  static bool OnReceive();

  void DailyboxOpen();
  void ShowCurrentVipLevel(Def<VipLevelData> leftData, Def<VipLevelData> rightData);

  Event<GameScreen::Window&> VIPTutorialFinished;
};

namespace Screens {
inline const ui::ScreenKey VipLevelInfoScreen{"VipLevelInfoScreen",
                                              ui::Windows<VipLevelInfoWindow>(),
                                              {.title = "vip.club", .fullScreen = true}};
}  // namespace Screens
