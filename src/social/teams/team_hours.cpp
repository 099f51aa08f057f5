/*
 * Keeps the team battle periods sent by the server and works out which one is open. GetTeamTime
 * fetches them once until ForgetTeamTime is called, and TeamTimeUpdated is raised when the reply
 * has been handled. TeamOpen and the functions after it only return what the last UpdateTeamHours
 * stored, so they do not follow the clock by themselves.
 */
#include "social/teams/team_hours.h"

#include "app/clock.h"
#include "app/per_world.h"
#include "app/services.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "engine/storage/settings.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/teams/team_tips_popup.h"
#include "ui/screen_manager.h"

namespace App {
namespace {

struct TeamHours {
  TeamMetadata metadata;
  bool isAsked = false;  // Requested since the last connect.
  std::vector<TeamTime> today;
  std::optional<TeamTime> open;  // For a player of any level.
  bool levelAllows = false;
};

TeamHours& Hours() { return Service<TeamHours>(); }

Routine GetTeamTimeTask() {
  // Teams stay disabled during the request and after a failed one, since only a valid reply
  // replaces this.
  Hours().metadata.enabled = false;
  const auto reply = co_await GetMetagameHandlerClient().Call<TeamMetadata>(
      {.route = "metagame.teamHandler.getTeamTime",
       .turn = Turn::QueuedFirst,
       .member = "metadata"});
  // Cleared before the reply is examined, so that a failure leaves the periods unknown instead of
  // outdated.
  Hours().metadata.periods.reset();
  if (const std::shared_ptr<TeamMetadata> metadata = reply->ResultOr(nullptr))
    Hours().metadata = *metadata;
  // Worked out before the event is raised, so that its listeners read the new state.
  if (TeamPeriods()) TeamIsOpen();
  TeamTimeUpdated().Raise();
}

bool LevelAllowsTeams() {
  const auto& modes = Catalogue::Current().modes;
  // If the catalogue has no team mode, there is no level to wait for.
  return std::ranges::count(modes, TankNetwork::GameMode::TeamMatch, &ModeData::GameMode) == 0 ||
         UserProfile().IsTeamTipLevelUnlocked();
}

// Queues the popup once for each period.
void QueueTip(DateTime start) {
  GameScreen::ScreenManager* screens = ScreenManager();
  Settings& settings = Service<Settings>();
  const std::string key = TeamBattleTipPopup::ShownKey(UserProfile().PublicId());
  // The start of the last announced period is stored for each player. If that is 10:00, the period
  // of 10:00 is skipped and one of 18:00 is queued.
  if (!screens || DateTime::Parse(settings.GetString(key)) >= start) return;
  screens->EnqueueWindow(ui::Get<TeamBattleTipPopup>(),
                         GameScreen::WindowPriority::TeamBattleTipPop,
                         [&settings, key, start](GameScreen::UIScreen&) {
                           settings.SetString(key, start.ToString());
                           settings.Save();
                         });
}

}  // namespace

void GetTeamTime() {
  // Sets the flag and tests its old value in one step, so repeated calls send nothing.
  if (!std::exchange(Hours().isAsked, true)) GetInstance().Start(GetTeamTimeTask());
}

void ForgetTeamTime() {
  Hours().metadata.periods.reset();
  Hours().isAsked = false;
}

Event<>& TeamTimeUpdated() { return PerWorld<TeamTimeUpdated>(); }

bool TeamEnabled() { return Hours().metadata.enabled; }
const std::optional<std::vector<::TeamPeriods>>& TeamPeriods() { return Hours().metadata.periods; }
void SetTeamPeriods(std::optional<std::vector<::TeamPeriods>> periods) {
  Hours().metadata.periods = std::move(periods);
}
int TeamTimeout() { return Hours().metadata.teamExpire; }
int LobbyBlackListExpire() { return Hours().metadata.lobbyBlackListExpire; }
int TeamRankingCoolingTime() { return Hours().metadata.rankDuration; }
int MaxExchangeTokenNum() { return Hours().metadata.maxExchangeTokenNum; }

void UpdateTeamHours() {
  TeamHours& hours = Hours();
  // Taken before the reset below, which would leave nothing to compare with.
  const DateTime openBefore = TeamOpen() ? CurrentTeamStartTime() : DateTime();
  hours.open.reset();
  if (!TeamPeriods()) return;
  const DateTime now = ServerTime();
  hours.levelAllows = LevelAllowsTeams();
  hours.today.clear();
  for (const ::TeamPeriods& period : *TeamPeriods()) {
    hours.today.push_back(period.StartingOn(now));
    // If periods overlap, the first in the list wins. The loop still runs to its end, because
    // today's list needs them all.
    if (!hours.open) hours.open = period.OpenAt(now);
  }
  if (TeamOpen() && CurrentTeamStartTime() != openBefore) QueueTip(CurrentTeamStartTime());
}

bool TeamIsOpen() {
  UpdateTeamHours();
  // Also covers a period that was already open at the last update. QueueTip itself prevents
  // repetition.
  if (TeamOpen()) QueueTip(CurrentTeamStartTime());
  return TeamOpen();
}

bool TeamOpen() { return Hours().open.has_value() && Hours().levelAllows; }
DateTime CurrentTeamStartTime() { return Hours().open.value_or(TeamTime()).startTime; }
DateTime CurrentTeamEndTime() { return Hours().open.value_or(TeamTime()).endTime; }
const std::vector<TeamTime>& TeamTimeOpenList() { return Hours().today; }

}  // namespace App
