#include "social/leagues/league_controller.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/menus/gate.h"
#include "app/requests/rankings.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "engine/base/strings.h"
#include "engine/storage/settings.h"
#include "match/start_battle_controller.h"
#include "metagame/records/competition/rankings.h"
#include "metagame/session/metagame_handler_client.h"
#include "metagame/session/request_queue.h"
#include "profile/local_profile.h"
#include "social/leagues/league_popups.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(LeagueController);

namespace {

// The sub-league of the last week that the player has been shown, and of the last one of which the
// server knows that.
std::string ShownKey() { return fmt::format("{}_LeagueShown", App::UserProfile().PublicId()); }
std::string ToldKey() { return fmt::format("{}_LeagueShownTold", App::UserProfile().PublicId()); }

// Until then the server keeps the week's result, and those of later weeks wait behind it.
void TellShown(const std::string& subLeague) {
  App::GetMetagameHandlerClient()
      .SetExtendRecord("leagueReport", {Json(subLeague)})
      ->OnFinished(&App::GetInstance(), [=, key = ToldKey()](const Framework::Task<bool>& told) {
        if (told.ResultOr(false)) Service<Settings>().SetString(key, subLeague);
      });
}

// A gate that is closed while a new week has not been reported yet. It is stored, so that the
// report is also shown after a restart.
constexpr std::string_view kNothingToReport = "LeagueWeekNothingToReport";

// Whether the client may reconnect now. That would interrupt the search for a battle, and undo
// changes that have not been sent to the server.
bool CanReconnect() {
  const auto* battles = App::Find<StartBattleController>();
  return App::IsMetagameConnected() && App::State() == App::AppState::Menus &&
         !App::ChangingScene() && !(battles && battles->IsSearching()) &&
         RequestQueue::AfterChanges() == Turn::Free;
}

}  // namespace

TimeSpan LeagueController::TimeToNextReset() {
  return App::UserProfile().NextLeagueReset() - App::ServerTime();
}

void LeagueController::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) { Report(profile); });
}

void LeagueController::OnFrame() {
  const DateTime reset = App::UserProfile().NextLeagueReset();
  if (!reset.IsSet() || TimeToNextReset() >= TimeSpan::Zero() || !CanReconnect()) return;
  const RealTime now = Time::Real();
  if (reset == _seenReset && now < _nextTry) return;
  _pause = reset == _seenReset ? std::min(_pause * 2, kLongestPause) : kFirstPause;
  _seenReset = reset;
  _nextTry = now + _pause;
  App::ResyncServer();
}

void LeagueController::Report(const User::LocalProfile& profile) {
  const App::Gate nothingToReport(kNothingToReport);
  if (profile.NewLeagueStarted() || profile.LeagueChanged())
    nothingToReport.CloseUntil(profile.NextLeagueReset());
  if (nothingToReport.IsOpen()) return;
  // Another player on this device looks like a new league, too.
  const std::string& subLeague = profile.PreviousSubLeague();
  if (subLeague.empty()) return;
  const Settings& settings = Service<Settings>();
  if (settings.GetString(ShownKey()) == subLeague) {
    if (settings.GetString(ToldKey()) != subLeague) TellShown(subLeague);
    return;
  }
  _report.Stop();
  _report = Start(ShowReport());
}

Routine LeagueController::ShowReport() {
  const User::LocalProfile& player = App::UserProfile();
  // The profile is replaced at each connect, so nothing of it is kept over the waits.
  const std::string subLeague = player.PreviousSubLeague();
  const int week = player.CurrentLeagueWeek() - 1;
  const auto number = [](const std::string& text) { return ParseNumber<int>(text).value_or(0); };

  const auto league = App::GetPlayerInLeague(subLeague);
  co_await league;
  const auto tournament = App::GetPlayerInWeeklyTournament(week);
  co_await tournament;
  GameScreen::ScreenManager* screens = App::ScreenManager();
  const auto inLeague = league->ResultOr(nullptr), inTournament = tournament->ResultOr(nullptr);
  // A report counts as read once it has been shown, so it waits until it is whole.
  if (!screens || !inLeague || !inTournament) co_return;
  const auto popup = ui::Get<LeagueResetPopUp>();
  popup->SetupRank(number(inLeague->position), number(inLeague->score));
  popup->Setup(number(inTournament->position), number(inTournament->score));
  screens->EnqueueWindow(popup, GameScreen::WindowPriority::LeagueReset, [subLeague](auto&) {
    Service<Settings>().SetString(ShownKey(), subLeague);
    TellShown(subLeague);
    App::UserProfile().SetLeagueChanged(false);
    App::UserProfile().SetNewLeagueStarted(false);
  });
}
