/*
 * Switches one popup between a message about clans and a message about tanks, each with the button
 * that fits it. `ShowHelpInfo` and `ShowTankInfo` choose the state through `ShowOnly`, and the
 * wired buttons close the popup or lead on to the store or the social screen.
 */
#include "events/missions/missions_tips_popup.h"

#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/commerce/store.h"
#include "core/analytics/events/progression.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "garage/troop/troop_screens.h"
#include "profile/local_profile.h"
#include "social/clans/social_window.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MissionsTipsPopup);

void MissionsTipsPopup::Wire(Wiring& w) {
  w.Click(_okButton, &MissionsTipsPopup::Back);
  w.Click(_joinLegionButton, &MissionsTipsPopup::ShowSocialScreen);
  w.Click(_buyTankButton, &MissionsTipsPopup::ShowTankStore);
}

// Leaves exactly one panel and one button active. `canClose` chooses between the OK and the join
// button, and has no effect when `aboutTanks` is true.
void MissionsTipsPopup::ShowOnly(bool aboutTanks, bool canClose) {
  _helpMessagePanel->SetActive(!aboutTanks);
  _buyTankMessagePanel->SetActive(aboutTanks);
  _okButton->SetActive(!aboutTanks && canClose);
  _joinLegionButton->SetActive(!aboutTanks && !canClose);
  _buyTankButton->SetActive(aboutTanks);
}

// If clans are still locked, the player can't join one.
void MissionsTipsPopup::ShowHelpInfo() {
  ShowOnly(false, App::UserProfile().HasClan() || !SocialWindow::IsAvailable());
}

void MissionsTipsPopup::ShowTankInfo() { ShowOnly(true, false); }

void MissionsTipsPopup::ShowTankStore() {
  App::ShowTankStore();
  ui::Sounds().PlayBottomBarButtons();
  Analytics::OpenTanksStore();
}

void MissionsTipsPopup::ShowSocialScreen() {
  App::ScreenManager()->ShowScreen(Screens::Social);
  ui::Sounds().PlayBottomBarButtons();
  Analytics::OpenSocialScreen();
}
