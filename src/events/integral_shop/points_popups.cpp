/*
 * Drives two popups that lead the player to the points war and its shop. The first reads which
 * sources are running and how many points are held at the moment it is shown. Its three buttons go
 * by those flags: Leave either closes the popup and lets the jump go on, or shows a notice and
 * stops it. The second shows the season's dates and is also offered to the right panel through
 * SeasonTip, which holds it back while the shop cannot be shown.
 */
#include "events/integral_shop/points_popups.h"

#include "app/deep_links/process_deep_link_jump_controller.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/integral_shop/integral_shop_window.h"
#include "events/integral_war/integral_war_manager.h"
#include "garage/home/garage_home.h"
#include "garage/modes/mode_select_window.h"
#include "garage/right_panel/right_panel_popups.h"
#include "garage/toasts/game_events_controller.h"
#include "match/start_battle_controller.h"
#include "platform/localization/time_localization.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(IntegralTokenAcquisitionPopup);
REGISTER_COMPONENT(IntegralShopTipPopup);

namespace {

// The popup is not even looked up while the shop cannot be shown; the panel then gets an empty
// reference.
AnyRef SeasonTip() {
  if (!App::IntegralShopManager().CanShow()) return {};
  return ui::Get<IntegralShopTipPopup>();
}

}  // namespace

RIGHT_PANEL_POPUP(IntegralWarTip, SeasonTip);

void IntegralTokenAcquisitionPopup::Wire(Wiring& w) {
  w.Click(_btnGoWar, &IntegralTokenAcquisitionPopup::GoWar);
  w.Click(_btnGoPass, &IntegralTokenAcquisitionPopup::GoPass);
  w.Click(_btnGoStore, &IntegralTokenAcquisitionPopup::GoStore);
}

void IntegralTokenAcquisitionPopup::Show() {
  Window::Show();
  const IntegralShopManager& shop = App::IntegralShopManager();
  if (shop.Metadata()) {
    integralStoreRunning = shop.IsStoreEnable();
    integralPassRunning = shop.IsIntegralPassEnable();
  }
  // The flags are read here and not at the click, so the buttons act on what was running when the
  // popup was shown.
  integralWarRunning = App::IntegralWarManager().IntegralWarActive();
  _held->SetText(Format("{0:N0}", shop.CurrentAmount()));
}

// Hands its argument back, so that a button's method can use it as a guard. With false the popup
// stays open under the notice, and the caller must not go on to another screen.
bool IntegralTokenAcquisitionPopup::Leave(bool isOpen) {
  if (isOpen)
    App::ScreenManager()->Close(this);
  else
    App::GameEventsController().PlainTextPrompt(
        LocalizationKey("pointsStore.closed").GetLocalized());
  return isOpen;
}

void IntegralTokenAcquisitionPopup::GoStore() {
  if (!Leave(integralStoreRunning)) return;
  App::ScreenManager()->ShowScreen(Screens::IntegralShopScreen);
  ui::Get<IntegralShopWindow>()->SelectTabShopOnClick();
}

void IntegralTokenAcquisitionPopup::GoPass() {
  if (!Leave(integralPassRunning)) return;
  App::ScreenManager()->ShowScreen(Screens::IntegralShopScreen);
  ui::Get<IntegralShopWindow>()->SelectTabPassOnClick();
}

void IntegralTokenAcquisitionPopup::GoWar() {
  if (!Leave(integralWarRunning)) return;
  App::Get<StartBattleController>().NextBattle();
  ui::Get<ModeSelectWindow>()->LaterShowIntegralWar();
}

void IntegralShopTipPopup::Wire(Wiring& w) { w.Click(_seeButton, &IntegralShopTipPopup::GotoSee); }

void IntegralShopTipPopup::Show() {
  Window::Show();
  const auto* season = App::IntegralShopManager().Metadata();
  const auto start = season ? season->StartDate() : std::nullopt;
  const auto end = season ? season->EndDate() : std::nullopt;
  // Both dates are needed for the range. If the season or one of its dates is missing, the text
  // stays as it was.
  if (start && end) _timeStr->SetText(Utils::DayText(*start) + "~" + Utils::DayText(*end));
  // If a link has opened the popup, it may still be shown by itself later today.
  if (!App::ProcessDeepLinkJumpManager().CanJumpe())
    App::Gate(RightPanelPopups::kIntegralWarGate).CloseForToday();
}

void IntegralShopTipPopup::GotoSee() {
  App::ScreenManager()->Close(this);
  App::ScreenManager()->ShowScreen(Screens::IntegralShopScreen);
}
