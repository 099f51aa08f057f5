#include <set>

#include "battle/bots/ai_controller.h"
#include "match_survey/played_match.h"
#include "support/battle/room_test.h"

namespace {

using enum BotDifficulty;

struct TeamLevelsTest : RoomTest {
  void Fill() {
    OpenRoom("ConquestMillbrook", RoomServer::Room::DefaultConfig());
    Join({}, GameTeam::A);
    ASSERT_TRUE(StepUntil([&] { return session.Count() == session.MaxCount(); }));
  }
  // The levels in the player's team and in the other, while his is so many points ahead.
  std::pair<BotDifficulty, BotDifficulty> LevelsWith(int lead) {
    session.ResetTeamScores();
    session.UpdateServerTeamScore(GameMode::Conquest, lead > 0 ? GameTeam::A : GameTeam::B,
                                  std::abs(lead));
    Steps();
    return {LevelOf(GameTeam::A), LevelOf(GameTeam::B)};
  }
  BotDifficulty LevelOf(GameTeam team) const {
    std::set<BotDifficulty> levels;
    for (const auto& bot : session.ValidBotControllers()) {
      if (bot->Team() == team) levels.insert(bot->GetComponent<AIController>()->Difficulty());
    }
    EXPECT_EQ(levels.size(), 1u);
    return *levels.begin();
  }
};

TEST_F(TeamLevelsTest, TheTeamThatIsBehindGetsBetterBotsAndALonePlayersTeamALittleMore) {
  Fill();
  EXPECT_EQ(LevelsWith(-1), std::pair(Medium, Dummy));
  EXPECT_EQ(LevelsWith(0), std::pair(Medium, Dummy));
  EXPECT_EQ(LevelsWith(1), std::pair(Easy, Medium));
  EXPECT_EQ(LevelsWith(30), std::pair(Dummy, Medium));
}

TEST_F(TeamLevelsTest, WithPlayersInBothTeamsNeitherIsFavoured) {
  Fill();
  Join({}, GameTeam::B);
  EXPECT_EQ(LevelsWith(0), std::pair(Medium, Medium));
  EXPECT_EQ(LevelsWith(1), std::pair(Dummy, Medium));
  EXPECT_EQ(LevelsWith(-1), std::pair(Medium, Dummy));
}

// The player drives badly, and stands idle half of the time.
TEST(OpenMatchTest, MostTeamBattlesTurnAfterTheFirstQuarter) {
  int turned = 0;
  for (const char* play : {"TeamBattleMillbrook", "TeamBattleFrostdock", "ConquestSaltpan"}) {
    for (const int seed : {1, 2})
      turned += MatchSurvey::Play({.play = play, .seed = seed}).turnedLate;
  }
  EXPECT_GE(turned, 4);
}

}  // namespace
