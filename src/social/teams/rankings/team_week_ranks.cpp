// The weekly ranking of team battles.
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "app/session.h"
#include "engine/base/scope_exit.h"
#include "engine/base/strings.h"
#include "garage/modes/mode_select_window.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/rankings/team_final_ranking_popup.h"
#include "social/teams/rankings/team_rankings_popup.h"
#include "social/teams/team_hours.h"
#include "social/teams/team_utils.h"
#include "ui/screen_manager.h"

namespace {

constexpr int kLastRow = 99;
// A gate that is closed until the player has seen his place in the last week, even if he has fought
// again since.
constexpr std::string_view kNothingToTell = "TeamWeekNothingToTell";

// Both steps are needed: while the profile's flag is set, TellLastPlace closes the gate again on
// its next call.
void HaveToldLastPlace() {
  App::Gate(kNothingToTell).Open();
  App::UserProfile().SetNewTeamRankingsStarted(false);
}

}  // namespace

void TeamLobbyController::GetTeamWeekRanks() {
  // Asks the server when the cooling time is over and no request is running. Otherwise the rows at
  // hand are used, and the popup opens, but only if the mode window is on top.
  if (App::ServerTime() > _nextRefreshRankingsTime && !_ranking) {
    Start("WeekRanks", GetTeamWeekRanksTask());
  } else if (const Ref<ModeSelectWindow> modes = ui::Find<ModeSelectWindow>();
             App::ScreenManager()->IsOnTop(modes)) {
    App::ScreenManager()->AppendWindow(ui::Get<TeamRankingsPopup>());
  }
}

// After a failed request the rows of the last one stay.
Routine TeamLobbyController::GetTeamWeekRanksTask() {
  _ranking = true;
  // Covers the case that the routine is destroyed while it waits; the flag would otherwise stay
  // set and block later requests.
  const ScopeExit done([this] { _ranking = false; });
  const auto reply = co_await App::GetMetagameHandlerClient().GetTeamWeekRanks(0, kLastRow);
  // Cleared here already, so that listeners of the events below see the request as finished.
  _ranking = false;
  // Set before the reply is examined, so a failed request waits out the cooling time as well.
  _nextRefreshRankingsTime = App::ServerTime().AddSeconds(App::TeamRankingCoolingTime());
  if (const auto answer = reply->ResultOr(nullptr)) {
    _rankingInfos.clear();
    for (const auto& [position, data] : answer->ranking)
      _rankingInfos.push_back(TeamUtils::ConvertPlayerInfo(position, data));
    // Reset first, so that a player who is no longer in the reply loses his old place. One entry
    // at most is taken.
    _currentRankingInfo.reset();
    for (const auto& [position, data] : answer->userRanking | std::views::take(1))
      _currentRankingInfo = TeamUtils::ConvertPlayerInfo(position, data);
    RefreshModeWindow.Raise();
  }
  // Raised after a failure too, unlike RefreshModeWindow, so listeners learn that the request has
  // ended.
  RefreshTeamWeekRanksAction.Raise();
}

void TeamLobbyController::TellLastPlace(const User::LocalProfile& profile) {
  const App::Gate nothingToTell(kNothingToTell);
  if (profile.NewTeamRankingsStarted()) nothingToTell.CloseUntil(profile.NextTeamRankingsReset());
  if (nothingToTell.IsOpen()) return;
  // An earlier request is dropped, or both could enqueue a popup.
  Stop("LastPlace");
  Start("LastPlace", GetUserPositionAndScoreInTeamRankingTask());
}

Routine TeamLobbyController::GetUserPositionAndScoreInTeamRankingTask() {
  const auto reply =
      co_await App::GetMetagameHandlerClient().GetUserPositionAndScoreInTeamRanking();
  const auto answer = reply->ResultOr(nullptr);
  // Leaves without opening the gate, so a later call to TellLastPlace asks again.
  if (!answer || !App::ScreenManager()) co_return;
  // The place arrives as text. Text that is not a number becomes 0 and is treated like having no
  // place: no popup, and the matter counts as told.
  const int position = ParseNumber<int>(answer->position).value_or(0);
  if (position < 1) co_return HaveToldLastPlace();
  const Ref<TeamFinalRankingPopup> popup = ui::Get<TeamFinalRankingPopup>();
  popup->Setup(position);
  // Enqueueing alone does not mark the place as told; that is left to the callback handed over
  // with the window.
  App::ScreenManager()->EnqueueWindow(popup, GameScreen::WindowPriority::LeagueReset,
                                      [](GameScreen::UIScreen&) { HaveToldLastPlace(); });
}
