/*
 * Checks how the difficulty of a room's bots follows the players in it. Each test fills a room
 * with one human and bots, sets up his record or tank, and collects the distinct levels from the
 * bots' controllers. Since nearly all bots would be hard by themselves, a set without Hard shows
 * that the room has held them back, and one with Hard that it has not.
 */
#include <set>

#include "battle/bots/ai_controller.h"
#include "data/tanks/tank_item.h"
#include "support/battle/room_test.h"

namespace {

struct BeginnerTest : RoomTest {
  // The levels of the bots after so many kills and deaths of the player.
  std::set<BotDifficulty> LevelsAfter(int kills, int deaths) {
    // The figures are set on the room's own copy of the tank, and the step afterwards gives the
    // room the chance to adjust its bots.
    TankNetwork::BattleStats& stats = ServerTank(*clients[0]).UserProfile()->Stats();
    stats.kills = kills;
    stats.deaths = deaths;
    Steps();
    return Levels();
  }
  std::set<BotDifficulty> Levels() const {
    std::set<BotDifficulty> levels;
    for (const auto& bot : session.ValidBots())
      levels.insert(bot->TankController->GetComponent<AIController>()->Difficulty());
    return levels;
  }
  void Fill(std::string_view play, const Outfit& outfit) {
    auto config = RoomServer::Room::DefaultConfig();
    config.botsUpgradesExpMin = 0.1f;  // Nearly all bots are hard ones.
    OpenRoom(play, config);
    Join(outfit);
    // The levels mean little before the bots have arrived, so this waits until all places are
    // taken.
    ASSERT_TRUE(StepUntil([&] { return session.Count() == session.MaxCount(); }));
  }
};

User::BattleStats After(int battles, int kills) { return {.Battles = battles, .Kills = kills}; }

TEST_F(BeginnerTest, BotsFollowTheLuckOfABeginnerWhoDestroysLittle) {
  Fill("FreeForAllSaltpan", [](User::Profile& card) { card.SetStats(After(8, 5)); });
  using enum BotDifficulty;
  EXPECT_THAT(LevelsAfter(0, 0), testing::ElementsAre(Dummy));
  EXPECT_THAT(LevelsAfter(1, 0), testing::ElementsAre(Easy));
  // A death cancels out the kill: the level goes by the balance of the two and can fall again
  // during the battle.
  EXPECT_THAT(LevelsAfter(1, 1), testing::ElementsAre(Dummy));
}

TEST_F(BeginnerTest, InHisFirstBattlesWeakBotsLeaveHimAlive) {
  Fill("FreeForAllMillbrook", [](User::Profile& card) { card.SetStats(After(2, 0)); });
  SkipWaitingPhase();
  TankController& own = ServerTank(*clients[0]);
  // With a single point left, one hit that counts would destroy him.
  own.SetEnergy(1);
  // A bot stands before him, and aims.
  TankController& bot = **session.ValidBotControllers().begin();
  bot.Object().SetPosition(own.Position() + Vector3(0, 0, 12));
  const auto dies = [&] { return StepUntil([&] { return own.IsDead(); }, 30); };
  EXPECT_FALSE(dies());
  // The scene stays as it is and just his number of battles changes, so that number must be what
  // kept him alive.
  own.UserProfile()->Profile().SetStats(After(20, 0));
  EXPECT_TRUE(dies());
}

TEST_F(BeginnerTest, OnceHeHasLeftTheBotsPlayAtTheirOwnLevelsAgain) {
  Fill("FreeForAllSaltpan", [](User::Profile& card) { card.SetStats(After(8, 5)); });
  // The newcomer has 30 kills in 8 battles and would not be helped by himself. The beginner's
  // presence still holds all bots at Dummy.
  Join([](User::Profile& card) { card.SetStats(After(8, 30)); });
  using enum BotDifficulty;
  EXPECT_THAT(Levels(), testing::ElementsAre(Dummy));
  clients[0]->In([&] { clients[0]->session->RemoveLocalPlayer(); });
  ASSERT_TRUE(StepUntil([&] { return session.PlayersCount() == 1; }));
  Steps();
  EXPECT_THAT(Levels(), testing::Contains(Hard));
}

TEST_F(BeginnerTest, AGroupsOwnRoomHelpsNobody) {
  // This must come before Fill, which opens the room with the seating as it is then.
  seating.privateRoom = UniqueId::Generate();
  Fill("TeamBattleSaltpan", [](User::Profile& card) { card.SetStats(After(8, 5)); });
  // One death more than kills would leave a beginner with dummies, so a hard bot here means that
  // no help is given. The two tests below rely on the same figures.
  EXPECT_THAT(LevelsAfter(0, 1), testing::Contains(BotDifficulty::Hard));
}

TEST_F(BeginnerTest, WhoeverFightsWellMeetsBotsThatDoToo) {
  Fill("FreeForAllMillbrook", [](User::Profile& card) { card.SetStats(After(8, 30)); });
  EXPECT_THAT(LevelsAfter(0, 1), testing::Contains(BotDifficulty::Hard));
}

TEST_F(BeginnerTest, SoDoesWhoeverOwnsAHeavierTank) {
  Fill("FreeForAllMillbrook", [](User::Profile& card) {
    // This is the weak record that brings easy bots elsewhere, so the tank alone makes the
    // difference.
    card.SetStats(After(8, 5));
    card.SetEquippedTank(Catalogue::Current().Find<TankData>("Cinder")->CreateItem());
  });
  EXPECT_THAT(LevelsAfter(0, 1), testing::Contains(BotDifficulty::Hard));
}

}  // namespace
