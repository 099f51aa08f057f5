/*
 * Packs each kind of battle search into a FindMatchTask, whose attempt sends the request only when
 * it is called. A copied task can therefore be started again and sends a new request, while
 * analytics are reported just once, when the task is built. The lambdas capture ids, the party or
 * the team at that moment, so they don't depend on later changes of the profile's current group.
 */
#include "match/search/find_match_task.h"

#include "app/catalogue.h"
#include "app/requests/matchmaking.h"
#include "app/session.h"
#include "core/analytics/events/competition.h"
#include "core/analytics/events/match.h"
#include "data/competitions/tournament_data.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "events/championship/championship_data.h"
#include "events/tournament/tournament_standing.h"
#include "metagame/records/parties/team_party.h"
#include "profile/local_profile.h"

FindMatchTask FindSingleMatchTask(std::shared_ptr<PlayingMode> data) {
  if (data) Analytics::FindSingleMatch(data->ModeData);
  const auto attempt = [data]() -> FindMatchTask::Request {
    if (!data) return nullptr;
    // Without PlayData the request names the mode and passes an empty map id.
    return App::FindMatch(IdOf(data->ModeData),
                          data->PlayData ? data->PlayData->MapSceneId() : UniqueId());
  };
  return {.attempt = attempt, .playMode = data};
}

FindMatchTask FollowPartyTask() {
  // The party is captured now because the profile drops it once its room is being joined, and a
  // later retry still needs it. The clan id is read at each attempt.
  const auto attempt = [party = App::UserProfile().CurrentParty()]() -> FindMatchTask::Request {
    return party ? App::FindPartyMatch(party->party, App::UserProfile().ClanId()) : nullptr;
  };
  // FollowGroup measures the age of the search from this time, and copies of the task keep it.
  return {.kind = FindMatchTask::Kind::Party, .attempt = attempt, .began = Time::Real()};
}

FindMatchTask FindPartyMatchTask() {
  Analytics::StartedPartyBattle();
  if (const auto& party = App::UserProfile().CurrentParty())
    Analytics::FindPartyMatch(static_cast<int>(party->members.size()));
  return FollowPartyTask();
}

FindMatchTask FindTeamMatchTask() {
  return {FindMatchTask::Kind::Team,
          [team = App::UserProfile().CurrentTeam()]() -> FindMatchTask::Request {
            return team ? App::FindTeamMatch(team->teamId) : nullptr;
          }};
}

FindMatchTask FindTournamentMatchTask(UniqueId tournamentId) {
  Analytics::FindTournamentMatch(App::Tournaments().Get(tournamentId));
  // The mode gives the failure handling its game mode, and the id lets ReportMatchFound find the
  // tournament.
  return {.kind = FindMatchTask::Kind::Tournament,
          .attempt = [tournamentId] { return App::FindTournamentMatch(tournamentId); },
          .playMode = std::make_shared<PlayingMode>(Tournaments::ModeOf(tournamentId)),
          .tournamentId = tournamentId};
}

FindMatchTask FindChampionshipMatchTask() {
  const auto entry = App::ChampionshipManager().ChampionshipEntry();
  Analytics::FindChampionshipMatch(entry);
  // A player without an entry sends an empty id.
  return {FindMatchTask::Kind::Championship,
          [id = entry ? entry->Id : UniqueId()] { return App::FindChampionshipMatch(id); }};
}

FindMatchTask FindBountyWarMatchTask(UniqueId championshipId) {
  return {FindMatchTask::Kind::BountyWar,
          [championshipId] { return App::FindBountyWarMatch(championshipId); }};
}
