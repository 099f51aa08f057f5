#include "social/teams/lobby/auto_match_popup.h"

#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/team_utils.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(AutoMatchPopup);

void AutoMatchPopup::Wire(Wiring& w) { w.Click(_cancelButton, &AutoMatchPopup::CancelMatch); }

void AutoMatchPopup::Setup(const TeamBattleParty::AutoMatch& match,
                           std::function<void()> finished) {
  _finished = false;
  _startMatchAction = std::move(finished);
  _endTime = match.startBattleTime;
}

void AutoMatchPopup::Show() {
  Window::Show();
  _cancelButton->SetInteractable(true);
  _guard = App::ScreenManager()->ForbidDismiss(*this);
}

void AutoMatchPopup::Dismiss() {
  _guard.Release();
  Window::Dismiss();
}

void AutoMatchPopup::Close() {
  _guard.Release();
  App::ScreenManager()->Close(this);
}

void AutoMatchPopup::OnFrame() {
  if (Dismissing()) return;
  const double left = (_endTime - App::ServerTime()).TotalSeconds();
  if (!App::UserProfile().HasTeam()) return Close();
  if (left < -kLongestWait) {  // The leader has lost the connection.
    App::GameEventsController().PlainTextPrompt(LocalizationKey("team.notStarted").GetLocalized());
    return Close();
  }
  _descriptionText->SetText(std::to_string(std::max(CeilToInt(left), 0)));
  if (left <= 0 && !std::exchange(_finished, true)) _startMatchAction();
}

// Tells all members that the battle is cancelled. The popup closes when the message has come back.
// On a slow connection, the countdown may end before that, and must not start the battle.
void AutoMatchPopup::CancelMatch() {
  _finished = true;
  _cancelButton->SetInteractable(false);
  App::Get<TeamLobbyController>().Notify(
      TeamUtils::CreateAutoMatchMessage(TeamBattleParty::NoticeReadyType::CANCELMATCH));
}
