// The ways from the chat to other screens.
#include "app/links.h"
#include "app/services.h"
#include "app/session.h"
#include "events/integral_shop/integral_shop_window.h"
#include "garage/level_select/level_select_controller.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "social/chat/window/chat_window.h"
#include "social/clans/popups/legion_mode_select_popup.h"
#include "social/clans/social_window.h"
#include "social/teams/lobby/leave_group.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

void ChatWindow::ShowLevelSelectionScreen() {
  ui::Sounds().PlayTabsAndJoinButtons();
  LevelSelectController::OpenSquads();
}

// A player without a clan is sent to the social screen instead. Otherwise the level selection is
// opened first, then switched to the party, and only then asked for the squad.
void ChatWindow::CreateSquad() {
  if (!App::UserProfile().HasClan()) return ShowSocialScreen();
  App::Get<StartBattleController>().OpenLevelSelect();
  const auto levels = ui::Get<LevelSelectController>();
  levels->PartySelected();
  levels->CreateSquad();
}

// The popup opens at once if there is nothing to ask. Otherwise the callback is left with
// AskToLeaveTeam, and the chat window may be gone when it runs, so it checks its reference first.
void ChatWindow::ShowLegionModeSelectPopup() {
  const auto open = [self = Ref(this)] {
    if (self) self->OnShowLegionModeSelectPopup();
  };
  if (!App::AskToLeaveTeam(open)) open();
}

void ChatWindow::OnShowLegionModeSelectPopup() {
  // Checked when the popup is about to open, not before the question about the team, so the answer
  // is current.
  if (!App::UserProfile().HasClan()) return ShowSocialScreen();
  App::ScreenManager()->Close(this);
  App::ScreenManager()->AppendWindow(ui::Get<LegionModeSelectPopup>());
}

void ChatWindow::ShowSocialScreen() {
  ui::Sounds().PlayTabsAndJoinButtons();
  // The chat closes before the other screen is shown. Nothing after this line uses the window's
  // own members.
  App::ScreenManager()->Close(this);
  App::ScreenManager()->ShowScreen(Screens::Social);
}

void ChatWindow::OpenRulePopup() {
  _chatRulesOfService->SetActive(true);
  ui::Sounds().PlayBattleButtonSound();
}

void ChatWindow::CloseRulePopup() {
  _chatRulesOfService->SetActive(false);
  ui::Sounds().PlayBackWithoutAnimation();
}

void ChatWindow::CheckIntegralShopWindowEffect() {
  // A shop that exists but is hidden is left alone.
  if (const auto shop = ui::Find<IntegralShopWindow>(); shop && shop->ActiveInHierarchy())
    shop->ShowEffect(true);
}

void ChatWindow::OpenFacebookPlatform() { App::OpenLink("facebook"); }
void ChatWindow::OpenDiscordPlatform() { App::OpenLink("discord"); }
