/*
 * Tracks leagues, team rankings, tournaments and the military merit pass. To notice a new season
 * between sessions, the last seen league and subleague are kept in the settings and compared
 * whenever a reset date arrives; the outcome is stored as flags. Because the comparison uses the
 * current league and subleague, those must be set before the reset dates. Tournament changes raise
 * an event, while pass scores change silently and only while the pass is open.
 */
#include "data/activity/activity.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "metagame/records/competition/tournament.h"
#include "profile/local/state.h"

namespace User {
namespace {

// Stores the text, and tells whether another one was stored before.
bool Supersedes(std::string_view key, const std::string& text) {
  Settings& settings = Service<Settings>();
  const std::string before = settings.GetString(key);
  if (text == before) return false;
  settings.SetString(key, text);
  settings.Save();
  // The first text ever stored is not news: after nothing, "A" gives false, then "B" gives true,
  // and "B" again gives false without a write.
  return !before.empty();
}

}  // namespace

void LocalProfile::SetLeague(Def<LeagueData> league) {
  if (!league || league == League()) return;
  // Saves the league being left, so it has to run before the base class replaces it. The result
  // isn't needed.
  Supersedes(LastLeagueKey, IdOf(League()).ToString());
  Profile::SetLeague(std::move(league));
}

DateTime LocalProfile::NextLeagueReset() const { return _state->nextLeagueReset; }

void LocalProfile::SetNextLeagueReset(DateTime date) {
  SetNewLeagueStarted(Supersedes(SavedSubLeagueKey, SubLeague()));
  // The saved id is read before `Supersedes` overwrites it below; otherwise the league would
  // always look unchanged. A missing or unreadable id counts as no change.
  const auto savedLeague = UniqueId::TryParse(Service<Settings>().GetString(SavedLeagueKey));
  SetLeagueChanged(savedLeague && *savedLeague != IdOf(League()));
  Supersedes(SavedLeagueKey, IdOf(League()).ToString());
  _state->nextLeagueReset = date;
}

DateTime LocalProfile::NextTeamRankingsReset() const { return _state->nextTeamRankingsReset; }

void LocalProfile::SetNextTeamRankingsReset(DateTime date) {
  // The subleague has a separate key here, so the check in `SetNextLeagueReset` doesn't use up
  // this one.
  SetNewTeamRankingsStarted(Supersedes(SavedSubTeamRankingKey, SubLeague()));
  _state->nextTeamRankingsReset = date;
}

bool LocalProfile::NewLeagueStarted() const { return _state->newLeagueStarted; }
void LocalProfile::SetNewLeagueStarted(bool started) { _state->newLeagueStarted = started; }
bool LocalProfile::LeagueChanged() const { return _state->leagueChanged; }
void LocalProfile::SetLeagueChanged(bool changed) { _state->leagueChanged = changed; }
bool LocalProfile::NewTeamRankingsStarted() const { return _state->newTeamRankingsStarted; }
void LocalProfile::SetNewTeamRankingsStarted(bool started) {
  _state->newTeamRankingsStarted = started;
}

const std::shared_ptr<HandlerResponses::UserTournaments>& LocalProfile::Tournaments() const {
  return _state->tournaments;
}

void LocalProfile::SetTournaments(std::shared_ptr<HandlerResponses::UserTournaments> tournaments) {
  _state->tournaments = std::move(tournaments);
  TournamentsUpdated.Raise();
}

void LocalProfile::UpdateTournament(HandlerResponses::UserTournament tournament) {
  // Null is allowed in `SetTournaments`, so the container is created on first need.
  if (!Tournaments()) _state->tournaments = std::make_shared<HandlerResponses::UserTournaments>();
  auto& all = Tournaments()->tournaments;
  const auto old = std::ranges::find(all, tournament.tournamentId,
                                     &HandlerResponses::UserTournament::tournamentId);
  // The old record with this id is removed and the new one goes to the end, so an update also
  // changes the order.
  if (old != all.end()) all.erase(old);
  all.push_back(std::move(tournament));
  TournamentsUpdated.Raise();
}

OrderedMap<int, HandlerResponses::MilitaryMerit>& LocalProfile::AllMilitaryMeritData() const {
  return _state->passes;
}

// Null when the player has no pass of this category.
HandlerResponses::MilitaryMerit* LocalProfile::GetMilitaryMeritData(int category) const {
  return _state->passes.Find(category);
}

bool LocalProfile::PassportOpen() const {
  const auto* pass = GetMilitaryMeritData(Activity::MilitaryMeritCategory_0);
  return pass && ServerClock::IsWithin(pass->startDate, pass->endDate);
}

void LocalProfile::ApplyPassScoreChangeAtMission(int passScore) {
  // Besides checking the dates, this ensures that the pass exists, which the dereference below
  // relies on.
  if (!PassportOpen()) return;
  auto& pass = *GetMilitaryMeritData(Activity::MilitaryMeritCategory_0);
  // The same score counts toward the daily mission part and the total; both stop at the integer
  // limit instead of wrapping.
  pass.dailyLimit.mission = SaturatingAdd(pass.dailyLimit.mission, passScore);
  pass.totalScores = SaturatingAdd(pass.totalScores, passScore);
}

}  // namespace User
