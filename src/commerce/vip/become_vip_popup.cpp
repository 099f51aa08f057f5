/*
 * Welcomes the player to VIP after days have been granted. Welcome fills in the days and queues
 * the window; Show reads the level when the window opens, so it is current even after a wait in
 * the queue.
 */
#include "commerce/vip/become_vip_popup.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/vip/vip_level_info_window.h"
#include "data/progress/vip_level_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BecomeVipPopup);

void BecomeVipPopup::Wire(Wiring& w) { w.Control("Club", &BecomeVipPopup::GoToVipClubScreen); }

void BecomeVipPopup::Welcome(int days) {
  // Outside the menus there is no screen manager to queue the window with.
  if (days <= 0 || !App::ScreenManager()) return;
  const auto welcome = ui::Get<BecomeVipPopup>();
  welcome->Setup(days);
  App::ScreenManager()->EnqueueWindow(welcome, GameScreen::WindowPriority::BecomeVip);
}

void BecomeVipPopup::Setup(int days) {
  _message->SetText(LocalizationKey("vip.granted").GetLocalized(days));
}

void BecomeVipPopup::Show() {
  Window::Show();
  const Def<VipLevelData> level = App::UserProfile().VipLevel();
  // A player without a VIP level is shown 0.
  _vipLevelText->SetText(std::to_string(level ? level->VipLevel() : 0));
}

void BecomeVipPopup::GoToVipClubScreen() {
  App::ScreenManager()->Close(this);
  App::ScreenManager()->ShowScreen(Screens::VipLevelInfoScreen);
}
