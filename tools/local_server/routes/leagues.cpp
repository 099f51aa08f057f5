// The league's week, and a player's place in it.
#include "engine/base/strings.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

// A client that finds this date in the past signs in again. It is moved on late, so that whatever
// settles the ended week still sees the old date.
void MoveLeagueReset(Ledger& ledger) {
  ledger.user.nextLeagueReset = kWeekly.Next(ledger.now).start;
}

int LeagueScoreIn(const Json& record) {
  return ParseNumber<int>(record["leagueScore"].AsString()).value_or(0);
}

// Every battle asks for it. The position counts from 0.
Json GetLeaguePosition(Call& call) {
  const Json& player = call.Peek(call.PlayerId());
  const int score = LeagueScoreIn(player);
  const auto ahead = std::ranges::count_if(call.AllPlayers(), [&](UniqueId id) {
    const Json& other = call.Peek(id);
    return other["leagueId"] == player["leagueId"] && LeagueScoreIn(other) > score;
  });
  return Json::Object{{"position", std::to_string(ahead)}, {"score", std::to_string(score)}};
}

const Routes kLeagueRoutes("metagame.userHandler",
                           {{"getUserPositionAndScoreInLeagueRanking", GetLeaguePosition}});
const OnSignIn kMoveLeagueReset(MoveLeagueReset, 1);

}  // namespace
}  // namespace LocalServer
