/*
 * Keeps one point mode for the whole app while several windows may each show a switch. A switch
 * joins a shared list when it is enabled and leaves it when disabled, and the last entry decides
 * `App::PointModeActive`. Each change of a switch's own mode goes through `SetMode`, which updates
 * that flag and the widgets before it raises the event, so listeners can already read the result.
 */
#include "commerce/popups/buy_mode_ui_controller.h"

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/popups/point_currency_tip_pop.h"
#include "engine/canvas/text/text.h"
#include "garage/top_bar/top_bar.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BuyModeUiController);

namespace {

// In the order in which they were shown.
struct ShownSwitches {
  std::vector<Ref<BuyModeUiController>> all;
};

}  // namespace

void BuyModeUiController::Wire(Wiring& w) {
  w.Click(_modeButton, &BuyModeUiController::ChangeBuyMode);
  w.Click(_infoButton, &BuyModeUiController::PointInforButton);
}

void BuyModeUiController::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.CurrencyPointChanged.Bind(this, &BuyModeUiController::RefreshPoint);
    RefreshPoint();
  });
}

void BuyModeUiController::OnEnabled() {
  // The switch has to be in the list before `SetMode` runs, or the flag would follow the switch
  // below it.
  Service<ShownSwitches>().all.push_back(this);
  RefreshPoint();
  SetMode(false);
}

void BuyModeUiController::OnDisabled() {
  if (World::Current().IsQuitting()) return;
  auto& shown = Service<ShownSwitches>().all;
  // Entries are removed by identity and not by position, because a lower window may close before
  // the one above it. Dropping the null entries as well means that `back()` is a live switch
  // below.
  std::erase_if(shown, [this](const auto& one) { return !one || one.Get() == this; });
  // Suppose a window in point mode is covered by one in normal mode. When the upper one closes,
  // the flag returns to true here, and as the two modes differ, the lower switch also raises its
  // event with true.
  ApplyLatestMode();
  // The window below may have updated its prices while this switch was active, so its own mode is
  // set again.
  if (!shown.empty() && shown.back()->_isPointMode != _isPointMode)
    shown.back()->SetMode(shown.back()->_isPointMode);
}

void BuyModeUiController::ApplyLatestMode() {
  const auto& shown = Service<ShownSwitches>().all;
  App::PointModeActive() = !shown.empty() && shown.back() && shown.back()->_isPointMode;
}

void BuyModeUiController::ChangeBuyMode() {
  ui::Sounds().PlayTabsAndJoinButtons();
  SetMode(!_isPointMode);
}

void BuyModeUiController::SetMode(bool pointMode) {
  _isPointMode = pointMode;
  ApplyLatestMode();
  RefreshModeState(pointMode);
  IsPointModeAciton.Raise(pointMode);
}

void BuyModeUiController::RefreshModeState(bool active) {
  normalButtonGo->SetActive(!active);
  pointButtonGo->SetActive(active);
  pointNumberGo->SetActive(active && !_topActivePointNumber);
  if (const Ref bar = ui::Find<TopBar>(); bar && _topActivePointNumber)
    bar->SetTopBarCurremcyActive(active ? TopButton::Point : TopButton::Null);
}

void BuyModeUiController::RefreshPoint() {
  pointNumberText->SetText(Format("{0:N0}", App::UserProfile().PointCurrency()));
}

void BuyModeUiController::PointInforButton() {
  const Ref tip = ui::Get<PointCurrencyTipPop>();
  tip->SetUp(PointCurrencyTipPop::PointPopTpe::GetPoint);
  App::ScreenManager()->AppendWindow(tip);
}
