// The VIP club. See docs/vip.md.
#pragma once

#include "app/menus/first_visit.h"
#include "commerce/vip/vip_benefits.h"
#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

// The player's VIP level, the benefits of every level, and the daily box.
class VipLevelInfoWindow final : public GameScreen::Window,
                                 public App::FirstVisit<VipLevelInfoWindow> {
 public:
  static constexpr char kSeenKey[] = "VipLevelInfoWindowNotNew";

  // The names of gates that open once a day.
  static constexpr std::string_view VipWindowdailyShow = "VipClubWindow";
  static constexpr std::string_view DiscountWindow = "DiscountWindow";
  static constexpr std::string_view MaxVipPointTips = "VipPointIsFull";

  // The static functions below work even if the window has not been created. This one collects
  // today's VIP points for logging in, if they are due.
  static void VipPointUp();
  // Like `VipPointUp`, but announced as the daily box.
  static void AutomaticReceive();
  // Whether there are coupons that the player has not looked at.
  static bool HasDiscount();
  // Whether a new local day has begun since the last daily box was claimed.
  static bool OnReceive();

  void Show() override;
  // Shows the button of the day's points while they can be collected.
  void DailyboxOpen();
  void ShowCurrentVipLevel(Def<VipLevelData> leftData, Def<VipLevelData> rightData);

  Event<GameScreen::Window&> VIPTutorialFinished;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;

  void Setup();
  void ShowProgress();
  void ShowMembership();
  void ShowLevel(const Def<VipLevelData>& level);
  void Browse(const Def<VipLevelData>& level);
  // Every second row of the table has a background.
  void ShadeRows();
  void ShowBox();
  void ShowInfoPopup();

  // The daily box and the coupons (vip_level_info_claims.cpp).
  void ClaimBox();
  void ShowActiveCouponsWindows();
  void ShowDiscountWindow();

  Def<VipLevelData> _shownLevel;
  bool _isDailyOnClick = false;

  Ref<Text> _levelText, _pointsHint, _membership, _goToVipText;
  Ref<ui::Meter> _progress;
  Ref<ui::TimerChip> _vipTimeLeft, _nextBox;
  Ref<Button> _loginPointsButton, _goToStoreButton, _couponsButton, _claimButton, _previous, _next;
  Ref<SceneObject> _freeTrialBadge, _lessThanADay, _boxPanel, _boxEffect, _ownLevelMark;
  Ref<SceneObject> _previousEffect, _nextEffect, _couponRow, _guestRow, _memberRow;
  Ref<ui::RedDot> _discountDot, _tutorialDot;
  Ref<Text> _tableTitle, _loginNoVip, _loginVip, _couponValue, _claimText;
  Ref<Image> _couponIcon, _boxPicture;
  Ref<PremiumRewardsFill> _benefits;
  Ref<VipBoxContents> _boxContents;
  Ref<VipShortcuts> _shortcuts;
  FIELDS_AND(GameScreen::Window, _levelText, _pointsHint, _membership, _goToVipText, _progress,
             _vipTimeLeft, _nextBox, _loginPointsButton, _goToStoreButton, _couponsButton,
             _claimButton, _previous, _next, _freeTrialBadge, _lessThanADay, _couponRow, _boxPanel,
             _boxEffect, _ownLevelMark, _discountDot, _tutorialDot, _tableTitle, _loginNoVip,
             _loginVip, _couponValue, _claimText, _couponIcon, _boxPicture, _benefits, _boxContents,
             _shortcuts, _previousEffect, _nextEffect, _guestRow, _memberRow)
};

namespace Screens {
inline const ui::ScreenKey VipLevelInfoScreen{"VipLevelInfoScreen",
                                              ui::Windows<VipLevelInfoWindow>(),
                                              {.title = "vip.club", .fullScreen = true}};
}  // namespace Screens
