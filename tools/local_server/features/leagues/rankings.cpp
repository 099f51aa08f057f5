// The four rankings of players. Their rows name players by their public ids.
#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "local_server/players/standings.h"
#include "local_server/routes.h"

namespace LocalServer {
namespace {

// Limits how many ids one request for basic infos can look up; those beyond it are dropped without
// a refusal.
constexpr size_t kMostAskedFor = 200;

Json RowOf(Call& call, const RankedPlayer& ranked) {
  Json row = WriteJson(InfoOf(call, ranked.player));
  // Copied from the row's own public id, so that both fields name the player alike.
  row.Set("userId", row["publicId"]);
  row.Set("score", std::to_string(ranked.score));
  return row;
}

// "from" and "to" count from 0, and both are included.
Json Rows(Call& call, const std::vector<RankedPlayer>& ranking) {
  // A negative start counts as 0. The rows are keyed by their place as text: from 2 to 9 in a
  // ranking of four players gives "2" and "3". If "to" lies before "from", the answer is empty.
  const int from = std::max(call.body["from"].AsInt(), 0), to = call.body["to"].AsInt();
  Json rows = Json::Object{};
  for (int place = from; place <= to && place < std::ssize(ranking); ++place)
    rows.Set(std::to_string(place), RowOf(call, ranking[place]));
  return Json::Object{{"ranking", rows}};
}

// The asker names himself by his public id.
Json Place(const std::vector<RankedPlayer>& ranking, UniqueId player, int64_t score) {
  // The score comes from the caller and not from the ranking, so there is one even for a player
  // whom the ranking does not list.
  return Json::Object{{"position", std::to_string(PlaceIn(ranking, player))},
                      {"score", std::to_string(score)}};
}

UniqueId FlagIn(const Call& call) { return IdIn(call.body["flagId"]); }

Period WeekIn(const Call& call) {
  const Period now = LeagueWeek(call.now);
  // A player without a sub-league does not know the week.
  const int64_t asked = call.body["week"].AsInt64(-1);
  // A missing, current or future week means the current one. In week 120, asking for 119 gives
  // 119, while 120, 125 and -1 all give 120.
  return asked < 0 || asked >= now.number ? now : LeagueWeeks().Numbered(asked);
}

Json GetGlobalRanking(Call& call) { return Rows(call, GlobalRanking(call)); }
Json GetLocalRanking(Call& call) { return Rows(call, LocalRanking(call, FlagIn(call))); }
Json GetWeeklyRanking(Call& call) { return Rows(call, WeeklyRanking(call, WeekIn(call))); }

Json GetLeagueRanking(Call& call) {
  const std::string& key = call.body["league"].AsString();
  // The key holds both the league and the week, so old weeks of a league can be asked for too.
  const int64_t week = WeekOfSubLeague(key);
  if (week < 0) return Refusal{"no such sub-league"};
  // The league's id is the part before the first colon.
  const UniqueId league = UniqueId::ParseOrEmpty(key.substr(0, key.find(':')));
  return Rows(call, LeagueRanking(call, league, LeagueWeeks().Numbered(week)));
}

Json GetGlobalPlace(Call& call) {
  const UniqueId player = call.PlayerId();
  // The global and the local place go with the same total score; only the ranking differs.
  return Place(GlobalRanking(call), player, TotalScoreOf(call, player));
}

Json GetLocalPlace(Call& call) {
  const UniqueId player = call.PlayerId();
  return Place(LocalRanking(call, FlagIn(call)), player, TotalScoreOf(call, player));
}

// The week whose result the player is to be shown next, or else his last one.
const WeekResult& ResultToShow(Call& call, UniqueId player) {
  // EndWeek adds new results at the end, so the front is the oldest that is unread: with weeks 118
  // and 119 waiting, 118 is shown first.
  const auto& unread = call.State<UnreadWeeks>(player).results;
  return unread.empty() ? call.State<WeekResult>(player) : unread.front();
}

// Asked about a week that has ended, both tell of the result above.
Json GetWeeklyPlace(Call& call) {
  const UniqueId player = call.PlayerId();
  const Period now = LeagueWeek(call.now);
  const int64_t asked = call.body["week"].AsInt64(-1);
  // The running week is ranked afresh on each request, whereas an ended one is answered from what
  // EndWeek has noted.
  if (asked < 0 || asked >= now.number)
    return Place(WeeklyRanking(call, now), player, WeekScoreOf(call, player, now));
  // The number asked for only tells that the week is over; which result is shown depends on what
  // is still unread.
  const WeekResult& last = ResultToShow(call, player);
  return Json::Object{{"position", std::to_string(last.place)},
                      {"score", std::to_string(last.score)}};
}

Json GetLeaguePlace(Call& call) {
  const UniqueId player = call.PlayerId();
  const Period now = LeagueWeek(call.now);
  const int64_t asked = WeekOfSubLeague(call.body["leagueId"].AsString());
  if (asked >= 0 && asked < now.number) {
    const WeekResult& last = ResultToShow(call, player);
    // EndWeek notes this score before the new week sets the player's league score back to the
    // floor of his league.
    return Json::Object{{"position", std::to_string(last.leaguePlace)},
                        {"score", std::to_string(last.leagueScore)}};
  }
  // For the running week the league comes from the player's record, not from the key that he sent.
  const UniqueId league = IdIn(call.Peek(player)["leagueId"]);
  return Place(LeagueRanking(call, league, now), player, LeagueScoreOf(call, player));
}

Json GetBasicInfos(Call& call) {
  Json users = Json::Array{};
  for (const Json& id : call.body["users"].Items() | std::views::take(kMostAskedFor)) {
    const UniqueId player = call.PlayerWith(IdIn(id));
    // Unknown ids are skipped, so the answer can be shorter than the request and its entries need
    // not stand at the same positions.
    if (!player.IsEmpty()) users.Add(WriteJson(InfoOf(call, player)));
  }
  return Json::Object{{"users", users}};
}

const Routes kRankingRoutes("metagame.metagameHandler",
                            {{"getUsersBetweenPositionsInGlobalRanking", GetGlobalRanking},
                             {"getUsersBetweenPositionsInLocalRanking", GetLocalRanking},
                             {"getUsersBetweenPositionsInWeeklyRanking", GetWeeklyRanking},
                             {"getUsersBetweenPositionsInLeagueRanking", GetLeagueRanking},
                             {"getUsersBasicInfoForRankings", GetBasicInfos}});
const Routes kPlaceRoutes("metagame.userHandler",
                          {{"getUserPositionAndScoreInGlobalRanking", GetGlobalPlace},
                           {"getUserPositionAndScoreInLocalRanking", GetLocalPlace},
                           {"getUserPositionAndScoreInWeeklyRanking", GetWeeklyPlace},
                           {"getUserPositionAndScoreInLeagueRanking", GetLeaguePlace}});

}  // namespace
}  // namespace LocalServer
