/*
 * Works out how every player stands at the transaction's time, and builds the cards and rankings
 * from it. For a real player it reads the stored record and the result of his last settled week.
 * For a made-up one it adds a gain to the stored totals, the difference between two points on the
 * curve that `Habits` draws from his id and record. Ranks, leagues and week scores build on these
 * totals, and the rankings run them over all the players. The world's start date has to be noted
 * first, since without it the made-up players gain nothing in their totals.
 */
#include "local_server/players/standings.h"

#include "data/catalogue.h"
#include "data/progress/league_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "data/progress/vip_level_data.h"
#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "local_server/players/made_up_players.h"
#include "local_server/players/public_card.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

struct LeagueContent {
  static constexpr char kFile[] = "leagues.json";

  Schedule week;
  FIELDS(week)
};

// When this server's world began. From then on the made-up players gain.
struct WorldStart {
  static constexpr char kKey[] = "worldStart";

  DateTime date;
  FIELDS(date)
};

// Only the first start sets the date. A later one must leave it, or the gains of the made-up
// players would begin again from zero.
void NoteStart(Transaction& transaction) {
  auto& start = transaction.Shared<WorldStart>();
  if (!start.date.IsSet()) start.date = transaction.now;
}

const OnServerStart kNoteStart(NoteStart);

// How a made-up player plays: some battles a day, with better and worse weeks. Beginners play less
// and score little, so that a new player can overtake those in his league.
struct Habits {
  // The player's id seeds the draws, so each call finds the same habits without storing them. The
  // order of the draws and the record's totals are part of the result: a change to either gives
  // him another past. With 600 battles and a score of 12000 he fights 1 to 14 battles a day and
  // makes 10 to 24 points in each.
  Habits(Transaction& transaction, UniqueId player) {
    const Json& record = transaction.Peek(player);
    const auto battles = static_cast<float>(std::max(record["totalBattles"].AsInt(), 1));
    const auto score = static_cast<float>(record["totalScore"].AsInt());
    Random random(player.GetHashCode() ^ 0x51ED);
    battlesADay = random.Range(1.f, 4 + battles / 60);
    // At least 2, because `ScoreUntil` takes a remainder by half of this, and half of 1 would be a
    // division by zero.
    scoreOfABattle = std::max(RoundToInt(random.Range(0.5f, 1.2f) * score / battles), 2);
    phase = random.Range(0.f, 6.28f);
    period = random.Range(9.f, 23.f);
  }

  // All his battles up to then, counted from a fixed day in the past.
  int64_t BattlesUntil(DateTime time) const {
    const double days = (time - DateTime::UnixEpoch().AddDays(19'723)).TotalDays();
    // The swing changes his pace by at most 0.7 of itself, so he plays at between 0.3 and 1.7
    // times his usual rate. With a factor above 1 the count of battles could fall as time goes on.
    const double mood = 0.7 * period / 6.28 * std::sin(days / period * 6.28 + phase);
    return static_cast<int64_t>(std::floor(battlesADay * (days + mood)));
  }
  // No two battles bring the same.
  int64_t ScoreUntil(DateTime time) const {
    const int64_t battles = BattlesUntil(time);
    // The extra points depend on the number of the last battle alone and stay below half a
    // battle's score, so they don't add up over time. At 20 points a battle they are 0 to 9, and
    // one more battle brings 11 to 29: the score rises with each.
    const auto last = static_cast<uint32_t>(battles) * 2654435761u;
    return battles * scoreOfABattle + last % (static_cast<uint32_t>(scoreOfABattle) / 2);
  }

  double battlesADay, phase, period;
  int scoreOfABattle;
};

// Without a date, or with a clock set back to before it, the start is now, and the gain up to now
// comes to 0.
DateTime StartOf(Transaction& transaction) {
  const DateTime start = transaction.Shared<WorldStart>().date;
  return start.IsSet() && start < transaction.now ? start : transaction.now;
}

// An unknown league starts at 0.
int FloorOf(UniqueId league) {
  const Def<LeagueData> found = Catalogue::Current().leagues.Get(league);
  return found ? found->LevelScore() : 0;
}

// The record keeps this score as text, and `PublicCardOf` writes it as text too. What can't be
// read as a number counts as 0.
int StoredLeagueScore(const Json& record) {
  return ParseNumber<int>(record["leagueScore"].AsString()).value_or(0);
}

// What a made-up player has scored in all by then. He has gained nothing before the world began.
int64_t ScoreOfMadeUpAt(Transaction& transaction, UniqueId player, DateTime time) {
  const Habits habits(transaction, player);
  // The time may lie before the world's start, as the end of an earlier week does. The difference
  // is then negative or 0, and is cut to 0 below.
  const int64_t gained = habits.ScoreUntil(time) - habits.ScoreUntil(StartOf(transaction));
  return transaction.Peek(player)["totalScore"].AsInt64() + std::max<int64_t>(gained, 0);
}

// The card must come in with the stored totals, since they are scaled by the growth in battles. Of
// 100 battles with 40 wins, 150 battles make 60 wins and 90 losses.
void WriteGains(Transaction& transaction, UniqueId player, Json& card) {
  const int before = std::max(card["totalBattles"].AsInt(), 1);
  const int battles = TotalBattlesOf(transaction, player);
  for (const char* key :
       {"totalWins", "totalKills", "totalDeaths", "shotsFired", "shotsOnTarget", "distanceDriven"})
    card.Set(key, static_cast<int>(card[key].AsInt64() * battles / before));
  card.Set("totalBattles", battles);
  // Taken from the scaled wins, so that wins and losses add up to the battles. It has to follow
  // the loop above.
  card.Set("totalLoses", battles - card["totalWins"].AsInt());
  card.Set("totalScore", TotalScoreOf(transaction, player));

  const Catalogue& catalogue = Catalogue::Current();
  card.Set("rankId", RankOf(transaction, player));
  card.Set("levelId", IdOf(catalogue.playerLevels.GetByBattles(battles)));
  const Period week = LeagueWeek(transaction.now);
  card.Set("leagueId", LeagueOf(transaction, player, week));
  // Reads back the league that was set just before, so the two can't disagree.
  card.Set("subLeague", SubLeagueKey(IdIn(card["leagueId"]), week));
}

// Leaves out whoever has 0 points or less. The other rankings use this as a filter: their
// callbacks give 0 for a player who doesn't belong on the list.
template <class Score>
std::vector<RankedPlayer> Ranked(Transaction& transaction, Score score) {
  std::vector<RankedPlayer> ranking;
  for (const UniqueId player : transaction.AllPlayers()) {
    if (const int64_t points = score(player); points > 0) ranking.push_back({player, points});
  }
  // Equal scores keep the order of `AllPlayers`, so ties come out the same way each time as long
  // as that order holds.
  std::ranges::stable_sort(ranking, std::greater(), &RankedPlayer::score);
  return ranking;
}

}  // namespace

const Schedule& LeagueWeeks() { return ContentOf<LeagueContent>().week; }

int64_t TotalScoreOf(Transaction& transaction, UniqueId player) {
  return IsMadeUp(player) ? ScoreOfMadeUpAt(transaction, player, transaction.now)
                          : transaction.Peek(player)["totalScore"].AsInt64();
}

// The same span of the curve as for the total score, so that battles and score grow together.
int TotalBattlesOf(Transaction& transaction, UniqueId player) {
  const int stored = transaction.Peek(player)["totalBattles"].AsInt();
  if (!IsMadeUp(player)) return stored;
  const Habits habits(transaction, player);
  return stored + static_cast<int>(habits.BattlesUntil(transaction.now) -
                                   habits.BattlesUntil(StartOf(transaction)));
}

// A real player's rank is taken from his record as it stands. Only a made-up player's is worked
// out from the score.
UniqueId RankOf(Transaction& transaction, UniqueId player) {
  if (!IsMadeUp(player)) return IdIn(transaction.Peek(player)["rankId"]);
  const auto score = static_cast<int>(TotalScoreOf(transaction, player));
  return IdOf(Catalogue::Current().ranks.GetByScore(score));
}

// For a real player the week makes no difference: he gets the league in his record. A made-up one
// is measured from his home league each time, and not from where he played last. If home starts at
// 1000 and the next league at 1500, 600 points in the week before take him up for this week, and
// 400 leave him at home.
UniqueId LeagueOf(Transaction& transaction, UniqueId player, const Period& week) {
  const UniqueId home = IdIn(transaction.Peek(player)["leagueId"]);
  const auto& leagues = Catalogue::Current().leagues;
  const int next = leagues.IndexOf(leagues.Get(home)) + 1;
  // Below 1 when the home league is not in the catalogue, and past the end when it is the last
  // one. There is no next league to look at in either case.
  if (!IsMadeUp(player) || next < 1 || next >= leagues.Count()) return home;
  const Period before = LeagueWeeks().Numbered(week.number - 1);
  const int reached = FloorOf(home) + WeekScoreOf(transaction, player, before);
  return reached >= leagues[next]->LevelScore() ? IdOf(leagues[next]) : home;
}

int WeekScoreOf(Transaction& transaction, UniqueId player, const Period& week) {
  if (IsMadeUp(player)) {
    // A running week counts up to now, and one that has not begun brings 0.
    const DateTime end = std::min(week.end, transaction.now);
    if (end <= week.start) return 0;
    const Habits habits(transaction, player);
    // Nobody has scored more in a week than in all, not even in the world's first week.
    return static_cast<int>(std::min(habits.ScoreUntil(end) - habits.ScoreUntil(week.start),
                                     ScoreOfMadeUpAt(transaction, player, end)));
  }
  const Json& record = transaction.Peek(player);
  // The record's score starts from the league's floor, which is taken off here: 1250 in a league
  // that starts at 1000 makes 250 for the week. Once the record has moved on to another week, only
  // the settled result can answer.
  if (WeekOfSubLeague(record["subLeague"].AsString()) == week.number)
    return std::max(StoredLeagueScore(record) - FloorOf(IdIn(record["leagueId"])), 0);
  const auto& last = transaction.State<WeekResult>(player);
  return last.week == week.number ? last.score : 0;
}

int LeagueScoreOf(Transaction& transaction, UniqueId player) {
  const Json& record = transaction.Peek(player);
  const Period week = LeagueWeek(transaction.now);
  // Who has not come back since another week keeps that one's score in his record.
  const int64_t scoredIn = WeekOfSubLeague(record["subLeague"].AsString());
  // A key without a readable week leaves no doubt to settle, so the stored score stands. With an
  // old week's key, a stored 1250 in a league from 1000 reads as 1000 until he scores in this one.
  if (!IsMadeUp(player) && (scoredIn < 0 || scoredIn == week.number))
    return StoredLeagueScore(record);
  return FloorOf(LeagueOf(transaction, player, week)) + WeekScoreOf(transaction, player, week);
}

Json PublicCardOf(Transaction& transaction, UniqueId player) {
  Json card = PublicCard(transaction.Peek(player));
  if (IsMadeUp(player)) WriteGains(transaction, player, card);
  card.Set("leagueScore", std::to_string(LeagueScoreOf(transaction, player)));
  // This ranks all the players anew for one card, so building many cards costs that much for each.
  if (const int place = PlaceIn(GlobalRanking(transaction), player); place > 0)
    card.Set("globalRank", place);
  return card;
}

HandlerResponses::VipInfo ShownVipOf(Transaction& transaction, UniqueId player) {
  const Json& record = transaction.Peek(player);
  // A record without a readable date has no VIP. The level is filled in even then, and is 1 when
  // the points match none.
  const auto end = FromJson<DateTime>(record["vipEndingDate"]);
  const Def<VipLevelData> level =
      Catalogue::Current().vipLevels.GetByVipPoints(record["vipPoints"].AsInt());
  return {.isVip = end && *end > transaction.now && !record["extraTag"]["isVipHide"].AsBool(),
          .vipLevel = level ? level->VipLevel() : 1};
}

HandlerResponses::PlayerInfoInRank InfoOf(Transaction& transaction, UniqueId player) {
  const Json& record = transaction.Peek(player);
  return {.publicId = IdIn(record["publicId"]),
          .countryFlagId = IdIn(record["countryFlagId"]),
          .rankId = RankOf(transaction, player),
          .name = record["name"].AsString(),
          .clanName = record["clanName"].AsString(),
          .isPrime = record["isPrime"].AsBool(),
          .vipInfo = ShownVipOf(transaction, player)};
}

std::string SubLeagueKey(UniqueId league, const Period& week) {
  return fmt::format("{}:1_{}", league, week.number);
}

// Reads what follows the last underscore, so `SubLeagueKey` must keep the week at the end:
// "LEAGUE:1_12" gives 12.
int64_t WeekOfSubLeague(std::string_view key) {
  const size_t mark = key.rfind('_');
  if (mark == std::string_view::npos) return -1;
  return ParseNumber<int64_t>(key.substr(mark + 1)).value_or(-1);
}

// A week that is not on the list, or has been taken off already, changes nothing.
void NoteReadWeek(Transaction& transaction, UniqueId player, std::string_view subLeague) {
  std::erase_if(
      transaction.State<UnreadWeeks>(player).results,
      [week = WeekOfSubLeague(subLeague)](const auto& result) { return result.week == week; });
}

std::vector<RankedPlayer> GlobalRanking(Transaction& transaction) {
  return Ranked(transaction, [&](UniqueId player) { return TotalScoreOf(transaction, player); });
}

std::vector<RankedPlayer> LocalRanking(Transaction& transaction, UniqueId flag) {
  return Ranked(transaction, [&](UniqueId player) {
    const bool isCompatriot = IdIn(transaction.Peek(player)["countryFlagId"]) == flag;
    return isCompatriot ? TotalScoreOf(transaction, player) : 0;
  });
}

std::vector<RankedPlayer> WeeklyRanking(Transaction& transaction, const Period& week) {
  return Ranked(transaction,
                [&](UniqueId player) { return WeekScoreOf(transaction, player, week); });
}

std::vector<RankedPlayer> LeagueRanking(Transaction& transaction, UniqueId league,
                                        const Period& week) {
  // The league in which he played that week. A real player's record tells it only while its key
  // names the week; otherwise his last result does. For older weeks it is empty.
  const auto leagueThen = [&](UniqueId player) {
    const Json& record = transaction.Peek(player);
    if (IsMadeUp(player) || WeekOfSubLeague(record["subLeague"].AsString()) == week.number)
      return LeagueOf(transaction, player, week);
    const auto& last = transaction.State<WeekResult>(player);
    return last.week == week.number ? last.league : UniqueId();
  };
  std::vector<RankedPlayer> ranking = Ranked(transaction, [&](UniqueId player) {
    return leagueThen(player) == league ? WeekScoreOf(transaction, player, week) : 0;
  });
  // Added only after `Ranked` has dropped those without points. Added earlier, the floor would put
  // every idle member of the league on the list.
  for (RankedPlayer& ranked : ranking) ranked.score += FloorOf(league);
  return ranking;
}

// Of two equally near candidates the earlier one wins. The player himself, if he were among them,
// would be at distance 0, so callers who want somebody else must leave him out.
UniqueId NearestInScore(Transaction& transaction, UniqueId player,
                        const std::vector<UniqueId>& candidates) {
  const int64_t aim = TotalScoreOf(transaction, player);
  const auto nearest = std::ranges::min_element(candidates, {}, [&](UniqueId candidate) {
    return std::abs(TotalScoreOf(transaction, candidate) - aim);
  });
  return nearest == candidates.end() ? UniqueId() : *nearest;
}

int PlaceIn(const std::vector<RankedPlayer>& ranking, UniqueId player) {
  const auto found = std::ranges::find(ranking, player, &RankedPlayer::player);
  return found == ranking.end() ? -1 : static_cast<int>(found - ranking.begin()) + 1;
}

}  // namespace LocalServer
