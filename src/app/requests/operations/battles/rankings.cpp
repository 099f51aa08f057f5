// The leaderboards. None of these requests carries the private id.
#include "metagame/records/competition/rankings.h"

#include "app/session.h"
#include "metagame/records/clans/clan_rankings.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

using HandlerResponses::ClanRankings;
using HandlerResponses::Leaderboards;
using HandlerResponses::LegionInfoInRank;
using HandlerResponses::LegionInfos;
using HandlerResponses::LegionsExtraInfos;
using HandlerResponses::PlayerInfosInRank;
using HandlerResponses::UserInRank;

// The bounds go out as they come, without a check that start lies before end. This ranking takes
// the turn QueuedFirst, while the other rankings by position leave the turn at its default.
Reply<Leaderboards> MetagameHandlerClient::GetBestPlayers(int start, int end) {
  return Call<Leaderboards>(
      {.route = "metagame.metagameHandler.getUsersBetweenPositionsInGlobalRanking",
       .keys = {{"from", start}, {"to", end}},
       .user = UserKey::None,
       .turn = Turn::QueuedFirst});
}

// The flag is the caller's choice and isn't checked for being empty here, unlike in
// GetPlayerInBestPlayersByLocale, which takes it from the profile.
Reply<Leaderboards> MetagameHandlerClient::GetBestPlayersLocale(UniqueId flagId, int start,
                                                                int end) {
  return Call<Leaderboards>(
      {.route = "metagame.metagameHandler.getUsersBetweenPositionsInLocalRanking",
       .keys = {{"flagId", flagId}, {"from", start}, {"to", end}},
       .user = UserKey::None});
}

// The league goes under the key "league" here but under "leagueId" in GetPlayerInLeague, so the
// keys can't be copied from one to the other.
Reply<Leaderboards> MetagameHandlerClient::GetPlayerLeague(std::string_view subLeague, int start,
                                                           int end) {
  return Call<Leaderboards>(
      {.route = "metagame.metagameHandler.getUsersBetweenPositionsInLeagueRanking",
       .keys = {{"league", subLeague}, {"from", start}, {"to", end}},
       .user = UserKey::None});
}

// The week is passed on as a number and must be counted the way the server counts it; nothing is
// converted here.
Reply<Leaderboards> MetagameHandlerClient::GetWeeklyTournament(int start, int end, int week) {
  return Call<Leaderboards>(
      {.route = "metagame.metagameHandler.getUsersBetweenPositionsInWeeklyRanking",
       .keys = {{"from", start}, {"to", end}, {"week", week}},
       .user = UserKey::None});
}

// The player isn't a parameter: UserKey::PublicId makes the request name the one who asks. The
// other methods that look up the player's own position work the same way.
Reply<UserInRank> MetagameHandlerClient::GetPlayerInBestPlayers() {
  return Call<UserInRank>({.route = "metagame.userHandler.getUserPositionAndScoreInGlobalRanking",
                           .user = UserKey::PublicId});
}

Reply<UserInRank> MetagameHandlerClient::GetPlayerInBestPlayersByLocale() {
  // The flag is looked up anew for each call, so a change of flag in the profile counts from the
  // next request on.
  const UniqueId flagId = IdOf(App::UserProfile().CountryFlag());
  // Without a flag no request is made. The error comes back inside a faulted task and isn't thrown
  // from here, so callers meet it in the same place as a failed request.
  if (flagId.IsEmpty())
    return Framework::FaultedTask<std::shared_ptr<UserInRank>>(
        InvalidOperationError("The player has no flag to be ranked under"));
  return Call<UserInRank>({.route = "metagame.userHandler.getUserPositionAndScoreInLocalRanking",
                           .keys = {{"flagId", flagId}},
                           .user = UserKey::PublicId});
}

// Expects the same league text as GetPlayerLeague, though it travels under another key.
Reply<UserInRank> MetagameHandlerClient::GetPlayerInLeague(std::string_view subLeague) {
  return Call<UserInRank>({.route = "metagame.userHandler.getUserPositionAndScoreInLeagueRanking",
                           .keys = {{"leagueId", subLeague}},
                           .user = UserKey::PublicId});
}

Reply<UserInRank> MetagameHandlerClient::GetPlayerInWeeklyTournament(int week) {
  return Call<UserInRank>({.route = "metagame.userHandler.getUserPositionAndScoreInWeeklyRanking",
                           .keys = {{"week", week}},
                           .user = UserKey::PublicId});
}

// The ids must be public ones, although the key is just "users".
Reply<PlayerInfosInRank> MetagameHandlerClient::GetPlayersInfosRanking(const Ids& publicIds) {
  return Call<PlayerInfosInRank>({.route = "metagame.metagameHandler.getUsersBasicInfoForRankings",
                                  .keys = {{"users", publicIds}},
                                  .user = UserKey::None});
}

// Asks for the first page alone and makes it as large as the wanted count: a count of 50 gives
// page 0 with a page size of 50. Further clans can't be reached through this method.
Reply<LegionInfos> MetagameHandlerClient::GetTopLegions(int count) {
  return Call<LegionInfos>({.route = "metagame.clanHandler.getTopClansByTrophies",
                            .keys = {{"pageSize", count}, {"page", 0}},
                            .user = UserKey::None});
}

// The clan is named by its id, so this works for a clan that the player doesn't belong to as far
// as the request is concerned.
Reply<LegionInfoInRank> MetagameHandlerClient::GetPlayerLegionInBestLegions(UniqueId clanId) {
  return Call<LegionInfoInRank>({.route = "metagame.clanHandler.getClanPositionInClansRanking",
                                 .keys = {{"clanId", clanId}},
                                 .user = UserKey::None});
}

// Takes several clans in one request, so a list of rankings can be completed without a call for
// each row.
Reply<LegionsExtraInfos> MetagameHandlerClient::GetLegionsInfosRanking(const Ids& clanIds) {
  return Call<LegionsExtraInfos>({.route = "metagame.clanHandler.listClansSummaries",
                                  .keys = {{"clanIds", clanIds}},
                                  .user = UserKey::None});
}

Reply<ClanRankings> MetagameHandlerClient::GetClanRankings(UniqueId clanId) {
  return Call<ClanRankings>({.route = "metagame.clanHandler.getClanRankings",
                             .keys = {{"clanId", clanId}},
                             .user = UserKey::None});
}
