// The one place that knows how the players stand: their scores, their places and their cards. The
// made-up players keep playing. What they have gained since the server's first day follows from its
// clock, so nothing of it is stored, and a record read by itself lacks it.
#pragma once

#include "local_server/world/calendar.h"
#include "local_server/world/transaction.h"
#include "metagame/records/competition/rankings.h"

namespace LocalServer {

// The weeks of the leagues, which are also the weekly tournament's.
const Schedule& LeagueWeeks();
inline Period LeagueWeek(DateTime now) { return LeagueWeeks().Latest(now); }

// Made-up players included.
int64_t TotalScoreOf(Transaction& transaction, UniqueId player);
int TotalBattlesOf(Transaction& transaction, UniqueId player);
// The one that his score has reached.
UniqueId RankOf(Transaction& transaction, UniqueId player);
// A made-up player who has reached the next league plays there for the week after. He doesn't stay,
// or the lower leagues would run empty.
UniqueId LeagueOf(Transaction& transaction, UniqueId player, const Period& week);
// What the player has scored in the week, up to now or to the week's end. Of a real player only the
// current and the last played week are known; others bring 0.
int WeekScoreOf(Transaction& transaction, UniqueId player, const Period& week);
// Where his league starts, and what he has scored this week.
int LeagueScoreOf(Transaction& transaction, UniqueId player);

// The public card as of now: what a client gets of any player, himself included.
Json PublicCardOf(Transaction& transaction, UniqueId player);
// The VIP status that others see: none of a player who hides it.
HandlerResponses::VipInfo ShownVipOf(Transaction& transaction, UniqueId player);
// A row's worth of it: name, flag, rank, clan and VIP.
HandlerResponses::PlayerInfoInRank InfoOf(Transaction& transaction, UniqueId player);

// "LEAGUE:1_WEEK", the group in which the player is ranked that week.
std::string SubLeagueKey(UniqueId league, const Period& week);
// The week of such a key; -1 for any other text.
int64_t WeekOfSubLeague(std::string_view key);

// How a real player's last settled week has ended. The league's week settles it.
struct WeekResult {
  static constexpr char kKey[] = "leagueWeek";

  int64_t week = -1;
  UniqueId league;
  // The places count from 1, and are -1 without a score.
  int score = 0, leagueScore = 0, place = -1, leaguePlace = -1;
  FIELDS(week, league, score, leagueScore, place, leaguePlace)
};
// Those that the player has not been shown yet, the oldest first. His record names that one, until
// his client tells that it has shown it.
struct UnreadWeeks {
  static constexpr char kKey[] = "unreadLeagueWeeks";
  std::vector<WeekResult> results;
  FIELDS(results)
};
void NoteReadWeek(Transaction& transaction, UniqueId player, std::string_view subLeague);

// One list of players, the best first. Who has no score is not on it.
struct RankedPlayer {
  UniqueId player;
  int64_t score = 0;
};
std::vector<RankedPlayer> GlobalRanking(Transaction& transaction);
std::vector<RankedPlayer> LocalRanking(Transaction& transaction, UniqueId flag);
std::vector<RankedPlayer> WeeklyRanking(Transaction& transaction, const Period& week);
std::vector<RankedPlayer> LeagueRanking(Transaction& transaction, UniqueId league,
                                        const Period& week);
// Of the candidates, the one whose total score is nearest to the player's; empty without any.
UniqueId NearestInScore(Transaction& transaction, UniqueId player,
                        const std::vector<UniqueId>& candidates);
// From 1; -1 for a player who is not on the list.
int PlaceIn(const std::vector<RankedPlayer>& ranking, UniqueId player);

}  // namespace LocalServer
