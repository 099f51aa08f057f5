/*
 * Checks the course of a match from waiting to results, the scoring and ranking rules beneath it,
 * and the record that carries its clock and team scores. The rules are tested first, without a
 * world. The other tests start a shipped map, let time pass or tanks be destroyed, and then read
 * the session's `GameStatus` and a HUD that notes what it was told.
 */
#include "battle/modes/game_status.h"

#include "battle/modes/player_stats_controller.h"
#include "battle/modes/scores_math.h"
#include "support/battle/shipped_match_test.h"

namespace {

using testing::ElementsAre;

static_assert(ScoresMath::KillScore(true, 1) == 22 && ScoresMath::KillScore(false, 8) == 88);
static_assert(ScoresMath::ComboScore(-3) == 0 && ScoresMath::ComboScore(25) == 60);

TEST(ScoresMathTest, SurvivingIsWorthMoreTheFewerAreLeft) {
  for (const auto [alives, score] :
       {std::pair(1, 250), {2, 200}, {3, 200}, {4, 50}, {7, 50}, {8, 0}})
    EXPECT_EQ(ScoresMath::LastManStandingSurviveScore(alives, 5), score) << alives;
}

TEST(RankingTest, EachModeHasItsOwnOrder) {
  // Id, kills, deaths, score, damage, points; then the order of death and the time.
  const std::vector<Contender> field{
      {{4, 2, 1, 50, 100, 7}, 1, 30}, {{3, 2, 1, 50, 900, 7}, 10, 20}, {{2, 2, 0, 50, 0, 0}, 2},
      {{1, 0, 3, 90, 0, 9}, 10},      {{5, 2, 1, 10, 100, 7}, 3},      {{0, 2, 1, 10, 100, 7}, 3}};
  // In `Conquest` player 1 leads with a score of 90; of those with 50, player 2 comes first for
  // having no deaths, then 3 for 900 damage. In `LastManStanding` the order of death decides, from
  // 10 down to 1. Players 5 and 0 differ in nothing but id, so they show how a tie is settled: 0
  // is first in `TeamMatch`, 5 in `BountyWarMatch`.
  const std::pair<GameMode, std::vector<int>> cases[] = {
      {GameMode::Conquest, {1, 2, 3, 4, 0, 5}},
      {GameMode::TeamMatch, {2, 3, 0, 4, 5, 1}},
      {GameMode::BountyWarMatch, {2, 3, 4, 5, 0, 1}},
      {GameMode::IntegralWar, {1, 3, 4, 5, 0, 2}},
      {GameMode::LastManStanding, {1, 3, 0, 5, 2, 4}}};
  for (const auto& [mode, expected] : cases) {
    // Every mode ranks a fresh copy, so that no order depends on the mode before it.
    auto ranked = field;
    Rank(ranked, RankingRuleOf(mode));
    std::vector<int> ids;
    for (const Contender& contender : ranked) ids.push_back(contender.score.playerId);
    EXPECT_EQ(ids, expected) << static_cast<int>(mode);
  }
}

class GameStatusTest : public ShippedMatchTest {
 public:
  GameStatus& Status() { return *session.Status(); }
  void Kill(TankController& killer, TankController& victim) {
    session.PowerUpHit(&killer, &victim, 1, 0, true);
  }
};

TEST_F(GameStatusTest, OfflineItWaitsPlaysAndEndsOnce) {
  StartOffline("FreeForAllMillbrook");
  EXPECT_EQ(hud.clock, 188);
  EXPECT_EQ(hud.ranking.size(), 1u);
  StepFor(6.9f);
  // Input is still held back at 6.9 seconds and free at 7.2, while the match itself counts as
  // rolling only later, by 8.2.
  EXPECT_TRUE(session.StopRegisteringInputs());
  EXPECT_EQ(hud.ranking.size(), 8u);
  StepFor(0.3f);
  EXPECT_FALSE(session.StopRegisteringInputs());
  EXPECT_FALSE(Status().IsGameRolling());
  StepFor(1);
  EXPECT_TRUE(Status().IsGameRolling());

  // The argument is the time already played, not the time left: 1 of 180 leaves 179.
  Status().SetGameTime(1);
  EXPECT_EQ(Status().GameTime(), 179);
  Status().EndGame(3);
  StepFor(2.9f);
  // The clock shows 0 through the delay given to `EndGame`, and the results come once, after it.
  EXPECT_EQ(std::pair(hud.clock, hud.results), std::pair(0, 0));
  StepFor(2);
  EXPECT_EQ(hud.results, 1);
}

TEST_F(GameStatusTest, OnlyAWholePeriodicRecordReachesTheHud) {
  StartRoom("TeamBattleMillbrook");
  session.UpdateServerTeamScore(GameMode::DeathMatch, GameTeam::B, 12);
  NetworkWriter record;
  Status().Serialize(record, false);
  EXPECT_EQ(record.Size(), 12u + 4 + 23 + 8);
  // With the scores cleared, a 12 for team B can come only from reading the record.
  session.ResetTeamScores();

  const auto read = [&](size_t bytes, bool initial) {
    NetworkReader reader(record.Bytes().first(bytes));
    Status().Deserialize(reader, initial);
    return std::pair(hud.clock, session.TeamScores().at(GameTeam::B));
  };
  // The reads that must be ignored come first, since a successful one would leave 188 and 12
  // behind and hide a wrong later result. A clock of -1 means the HUD has been told nothing.
  EXPECT_EQ(read(record.Size(), true), std::pair(-1, 0));
  EXPECT_EQ(read(record.Size() - 1, false), std::pair(-1, 0));
  EXPECT_EQ(read(record.Size(), false), std::pair(188, 12));
}

TEST_F(GameStatusTest, TheLastTankWinsAlsoWhenItsLastRivalLeaves) {
  TankController& first = StartRoom("LastTankMillbrook");
  TankController& victim = Join(GameTeam::None);
  TankController& leaver = Join(GameTeam::None);
  Steps();
  Kill(leaver, victim);
  Status().SyncScores();
  EXPECT_THAT(
      Status().Scores(),
      ElementsAre(testing::Field(&GameStatus::PlayerScore::playerId, leaver.UserId()),
                  testing::Field(&GameStatus::PlayerScore::playerId, first.UserId()), testing::_));
  EXPECT_TRUE(session.StatsController()->PlayersKillTimestampList().contains(leaver.UserId()));
  // Two tanks are still alive, so the match goes on until the killer leaves too.
  EXPECT_GT(Status().GameTime(), 100);

  leaver.Object().DestroyNow();
  StepFor(2);
  EXPECT_LT(Status().GameTime(), 4);
  victim.Object().DestroyNow();
  Steps();
  // The departure of a tank that was already destroyed must not set the closing countdown anew.
  EXPECT_LT(Status().GameTime(), 4);
}

TEST_F(GameStatusTest, InAChallengeTeamsScoreTheirSurvivors) {
  TankController& a = StartRoom("ChallengeMillbrook");
  TankController& b1 = Join(GameTeam::B);
  TankController& b2 = Join(GameTeam::B);
  const auto scores = [&] {
    Steps();
    return std::pair(session.TeamScores().at(GameTeam::A), session.TeamScores().at(GameTeam::B));
  };
  // Team scores here are the numbers of living tanks, one against two.
  EXPECT_EQ(scores(), std::pair(1, 2));
  Kill(a, b1);
  EXPECT_EQ(scores(), std::pair(1, 1));
  EXPECT_GT(Status().GameTime(), 100);
  Kill(a, b2);
  // Read without a step in between: the kill that ends the match sets the remaining time at once.
  EXPECT_EQ(Status().GameTime(), 5);
  Kill(a, a);
  // The winner's own destruction during the countdown no longer lowers the team's score.
  EXPECT_EQ(scores(), std::pair(1, 0));
}

}  // namespace
