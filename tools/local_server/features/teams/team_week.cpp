// The weekly ranking of team battles. Its places are paid at the first sign-in of the next week.
#include "data/catalogue.h"
#include "data/competitions/position_rewards.h"
#include "data/modes/mode_data.h"
#include "engine/fields/mapping.h"
#include "engine/math/random.h"
#include "local_server/economy/battle_end.h"
#include "local_server/economy/ledger.h"
#include "local_server/players/made_up_players.h"
#include "local_server/players/standings.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"
#include "metagame/records/competition/rankings.h"

namespace LocalServer {
namespace {

// What a destroyed tank adds to the ranking. The match itself counts kills, and brings no score for
// them.
constexpr int kScoreOfKill = 25;

// Two weeks of one player's scores. `week` moves on when `FighterOf` finds that a new week has
// begun, so `lastWeek` is the week he was on before and may lie further back than one week.
struct TeamFighter {
  static constexpr char kKey[] = "teamWeek";
  int64_t week = -1, lastWeek = -1;
  int score = 0, lastScore = 0, lastPlace = 0;
  bool unpaid = false;  // Last week's place is unpaid.

  // Rankings read the state of players whose week has not been closed yet, so the score is looked
  // up by number. Such a player counts with `score` in the old week and with 0 in the new one.
  int ScoreOf(int64_t number) const {
    return number == week ? score : number == lastWeek ? lastScore : 0;
  }
  FIELDS(week, lastWeek, score, lastScore, lastPlace, unpaid)
};

struct Standing {
  UniqueId player;
  int score = 0;
};

// Every other made-up player takes part. His score grows through the week.
int ScoreOfMadeUp(size_t index, const Period& week, DateTime now) {
  // The seed depends on the week and the index alone, so each call draws the same numbers and a
  // score does not jump between two requests. This holds while the order of the made-up players
  // stays the same.
  Random random(week.Seed("team week") + static_cast<int>(index));
  if (random.Value() < 0.5f) return 0;
  const double passed = std::clamp(
      (now - week.start).TotalSeconds() / (week.end - week.start).TotalSeconds(), 0.0, 1.0);
  // Index 10 at half of the week: 0.5 * (400 + 700) = 550, times 0.6 to 1.4, gives about 330 to
  // 770. For a week that is over, `passed` is clamped to 1, which gives the final score.
  return static_cast<int>(passed * (400 + 70.0 * static_cast<double>(index)) *
                          random.Range(0.6f, 1.4f));
}

// The best come first.
std::vector<Standing> RankingOf(Transaction& transaction, const Period& week) {
  std::vector<Standing> ranking;
  for (size_t index = 0; const MadeUpPlayer& player : MadeUpPlayers())
    ranking.push_back({player.id, ScoreOfMadeUp(index++, week, transaction.now)});
  for (const UniqueId player : transaction.RealPlayers())
    ranking.push_back({player, transaction.State<TeamFighter>(player).ScoreOf(week.number)});
  // Who has no points has no place at all, so `PlaceIn` gives him 0.
  std::erase_if(ranking, [](const Standing& standing) { return standing.score <= 0; });
  // At equal scores the order of insertion stays, which puts made-up players before real ones.
  std::ranges::stable_sort(ranking, std::greater(), &Standing::score);
  return ranking;
}

int PlaceIn(const std::vector<Standing>& ranking, UniqueId player) {
  const auto own = std::ranges::find(ranking, player, &Standing::player);
  return own == ranking.end() ? 0 : static_cast<int>(own - ranking.begin()) + 1;
}

// Null for a place that is not rewarded.
Def<TeamRewardData> RewardFor(int place) {
  for (const Def<TeamRewardData>& reward : Catalogue::Current().teamRewardDatas)
    if (reward->FromPosition() <= place && place <= reward->ToPosition()) return reward;
  return nullptr;
}

// The flag falls before the reward is looked up, so a second call grants nothing, even if the
// place earned nothing.
void Pay(Ledger& ledger, TeamFighter& fighter) {
  if (!std::exchange(fighter.unpaid, false)) return;
  if (const auto reward = RewardFor(fighter.lastPlace)) ledger.Grant(reward->Annex());
}

// Closes the week in which the player fought last, if that is over.
TeamFighter& FighterOf(Ledger& ledger) {
  TeamFighter& fighter = ledger.State<TeamFighter>();
  const int64_t now = kWeekly.Latest(ledger.now).number;
  if (fighter.week == now) return fighter;
  const Period ended = kWeekly.Numbered(fighter.week);
  const int place =
      fighter.score > 0 ? PlaceIn(RankingOf(ledger.transaction, ended), ledger.user.id) : 0;
  // This must come before the assignment below, which overwrites `lastPlace` and `unpaid`. On week
  // 7 with 300 points, seen again in week 9, the player becomes {9, 7, 0, 300, place, true}.
  Pay(ledger, fighter);  // For the week before.
  fighter = {now, fighter.week, 0, fighter.score, place, true};
  return fighter;
}

HandlerResponses::LeaderboardPlayerStats RowOf(Transaction& transaction, const Standing& standing) {
  const HandlerResponses::UserProfile& user = transaction.LedgerOf(standing.player).user;
  HandlerResponses::LeaderboardPlayerStats row;
  // Both fields carry the public id; the private one stays on the server.
  row.publicId = row.userId = transaction.PublicIdOf(standing.player);
  row.countryFlagId = user.countryFlagId;
  row.rankId = RankOf(transaction, standing.player);
  row.name = user.name;
  row.clanName = user.clanName;
  row.vipInfo = ShownVipOf(transaction, standing.player);
  row.score = std::to_string(standing.score);
  return row;
}

Json GetTeamWeekRanks(Call& call) {
  FighterOf(call.PlayerLedger());
  const std::vector<Standing> ranking = RankingOf(call, kWeekly.Latest(call.now));
  // At most 100 rows are sent. With 40 players, from 0 and to 500 give the indices 0 to 39, under
  // the keys "1" to "40". An empty ranking makes `to` -1, and the loop does not run.
  const int from = std::max(call.body["from"].AsInt(), 0);
  const int to =
      std::min({call.body["to"].AsInt(), from + 99, static_cast<int>(ranking.size()) - 1});
  HandlerResponses::TeamRankings answer;
  for (int index = from; index <= to; ++index)
    answer.ranking[std::to_string(index + 1)] = RowOf(call, ranking[index]);
  if (const int place = PlaceIn(ranking, call.PlayerId()))
    answer.userRanking[std::to_string(place)] = RowOf(call, ranking[place - 1]);
  return WriteJson(answer);
}

// The place in last week's ranking. Of an older week, the player only hears if it was rewarded.
Json GetLastPlace(Call& call) {
  const TeamFighter& fighter = FighterOf(call.PlayerLedger());
  // A position of -1 stands for no place as well as for an older place without reward. The score
  // is sent in either case.
  const bool tells = fighter.lastPlace > 0 &&
                     (fighter.lastWeek + 1 == fighter.week || RewardFor(fighter.lastPlace));
  return Json::Object{{"position", std::to_string(tells ? fighter.lastPlace : -1)},
                      {"score", std::to_string(fighter.lastScore)}};
}

const Routes kWeekRoutes("metagame.teamHandler", {{"getTeamWeekRanks", GetTeamWeekRanks}});
const Routes kPlaceRoutes("metagame.userHandler",
                          {{"getUserPositionAndScoreInTeamRanking", GetLastPlace}});
// `FighterOf` closes the old week first, which raises the flag that `Pay` looks for. If a battle
// or a request has closed the week already, the place has waited unpaid until this sign-in.
const OnSignIn kPayWeek([](Ledger& ledger) { Pay(ledger, FighterOf(ledger)); });
const OnBattleEnd kCountBattle([](Ledger& ledger, const BattleEnd& battle) {
  // A score of 300 with 3 kills adds 300 + 3 * 25 = 375. `FighterOf` comes first, so the points go
  // to the current week even if the player's state was still on an old one.
  if (battle.mode.GameMode() == TankNetwork::GameMode::TeamMatch)
    Ledger::Add(FighterOf(ledger).score, battle.score + battle.Count("kills") * kScoreOfKill);
});
const OnVeteran kFoughtBefore([](Ledger& ledger) { FighterOf(ledger).score = 380; });

}  // namespace
}  // namespace LocalServer
