/*
 * Tests the bots' decisions in simulated battles: whom they engage, where they drive, and when one
 * gives way to the other. Open builds a flat room with the bot at its centre, a test places tanks,
 * walls and loot around it, and only then is the driver added, so that it finds the scene
 * complete. After some steps the tests read Engaged for the target and Route for the way. The last
 * tests turn to respawns, the level of offline bots and chat.
 */
#include "battle/bots/bot_factory.h"
#include "battle/modes/capture_the_flag_controller.h"
#include "battle/modes/integral_loot_spawner.h"
#include "battle/scene/loot_spawner.h"
#include "engine/navigation/nav_mesh.h"
#include "support/battle/shipped_match_test.h"
#include "support/battle/tank_test.h"

namespace {

// A room on open ground, past its waiting phase: the player far off, and a bot at the centre that
// looks north.
class AIControllerTest : public ShippedMatchTest {
 public:
  void Open(std::string_view play = "FreeForAllMillbrook") {
    player = &StartRoom(play);
    // The shipped scenery and its navigation go first, so that the surface added below is the only
    // ground to plan on.
    for (SceneObject* top : world.Roots()) {
      if (top->name == "Scenery" || top->name == "Navigation") top->DestroyNow();
    }
    NavSurface& ground = Add<NavSurface>();
    ground.size = Vector2(160);
    // Both kinds of wall count as obstacles, so the low walls in the loot test block the way too.
    ground.obstacleMask = Layers::Mask(Layers::Wall, Layers::ShortWall);
    // At 150 behind the bot the player is farther off than the enemies that the tests place, and
    // so does not get in their way.
    Put(*player, {0, 0, -150});
    bot = &Put(Join(player->Team()), Vector3(0));
    // The extra tenth of a second makes sure that the waiting phase is over before a test goes on.
    StepFor(static_cast<float>(session.GameRules()->WaitTimeSeconds()) + 0.1f);
  }
  AIController& Drive(std::string_view level = "Hard") {
    return BotFactory::AddPveBot(*bot, NullBotChatHandler::Instance(), level);
  }
  TankController& Enemy(Vector3 position) { return Put(Join(GameTeam::B), position); }
  static TankController& Put(TankController& tank, Vector3 position) {
    // ForceState takes a whole state, so the shells the tank has are handed over with the
    // position; otherwise they would be reset to the default.
    tank.ForceState({.position = position, .shells = static_cast<int16_t>(tank.Shells())});
    return tank;
  }

  TankController *player = nullptr, *bot = nullptr;
};

TEST_F(AIControllerTest, TheStickLeadsThereWhereverTheTurretPoints) {
  Open();
  // The tick goes on counting through all 32 drives, four turret angles times eight directions, so
  // no input carries a tick that the tank has seen already.
  int tick = 0;
  for (const float turret : {0, 90, 200, 315}) {
    for (float way = 0; way < 360; way += 45) {
      const Vector3 goal = Yaw(way) * kForward * 15.f;
      Put(*bot, Vector3(0));
      // A drive has 300 steps to cover 15 units. If the stick led elsewhere, the loop would end
      // there and the distance check fail.
      for (int step = 0; step < 300 && glm::distance(bot->Position(), goal) >= BotRoute::kReach;
           ++step)
        bot->ApplyInput({.tick = ++tick,
                         .direction = StickTowards(goal - bot->Position(), turret),
                         .turretAngle = turret});
      EXPECT_LT(glm::distance(bot->Position(), goal), BotRoute::kReach)
          << way << " with " << turret;
    }
  }
}

TEST_F(AIControllerTest, ItTakesTheNearestEnemyAheadThatAShotWouldHit) {
  Open("TeamBattleMillbrook");
  // Each of the others is ruled out for its own reason: this one is a mate, the enemy at z = -10
  // is near but behind, and the one at (20, 20) stands behind the wall at (10, 10). The enemy at
  // 40 is nearer than the last one, at about 62.
  Put(Join(GameTeam::A), {-8, 0, 8});
  Enemy({0, 0, -10});
  Enemy({20, 0, 20});
  TankRange::AddWall({10, 2, 10}, Vector3(4));
  TankController& seen = Enemy({0, 0, 40});
  Enemy({-15, 0, 60});
  const AIController& driver = Drive();
  Steps();
  EXPECT_EQ(driver.Engaged().Get(), &seen);
  EXPECT_FALSE(driver.Route().IsMoving());

  TankController& nearer = Enemy({-9, 0, 25});
  // The other enemy is nearer, about 26.6 against 40, but the bot stays with its target while that
  // one has less energy. With equal energy the distance decides, as the last check shows.
  seen.SetEnergy(seen.Energy() - 1);
  Steps();
  EXPECT_EQ(driver.Engaged().Get(), &seen);
  nearer.SetEnergy(seen.Energy());
  Steps();
  EXPECT_EQ(driver.Engaged().Get(), &nearer);
}

TEST_F(AIControllerTest, ACloakHidesATankEvenFromABotThatShootsAtIt) {
  Open();
  TankController& enemy = Enemy({0, 0, 25});
  const AIController& driver = Drive();
  Steps();
  EXPECT_EQ(driver.Engaged().Get(), &enemy);
  // The cloak also ends a fight that has begun, and it does so without the tank moving out of
  // sight.
  enemy.InCloak = true;
  Steps();
  EXPECT_FALSE(driver.Engaged());
  enemy.InCloak = false;
  Steps();
  EXPECT_EQ(driver.Engaged().Get(), &enemy);
}

TEST_F(AIControllerTest, ItFiresAcrossNorthAtOnceAndThenByItsLevel) {
  Open();
  // The enemy stands about one degree west of north. Seen from 0 that is nearly 359, so the gun
  // must turn the short way across north to fire within two steps.
  TankController& enemy = Enemy({-0.5f, 0, 30});
  std::vector<double> shots;
  bot->EventFired.Bind(bot, [&] {
    shots.push_back(Time::Now().seconds);
    // The enemy is healed after each shot, so that it lives to be the target of the second.
    enemy.FullRecover();
  });
  Drive("Dummy");
  Steps(2);
  EXPECT_EQ(shots.size(), 1u);
  const float reload = bot->CurrentAttributes().ReloadTime();
  // Two reload times hold exactly one more shot for this level. A bot that fired whenever it was
  // loaded would be well ahead of the 1.7 reload times asked for below.
  StepFor(2 * reload + 0.2f);
  ASSERT_EQ(shots.size(), 2u);
  EXPECT_GE(shots[1] - shots[0], 1.7f * reload);
}

TEST_F(AIControllerTest, NearLootComesBeforeAFightUnlessItCannotBeReached) {
  Open();
  // Four walls form a closed pen around the first piece of loot. Subtracting 11 along `side`
  // leaves a thickness of 1 there and a length of 12 across.
  for (const Vector3& side : {kRight, kForward, -kRight, -kForward})
    TankRange::AddWall(Vector3(-14, 1, 0) + side * 6.f, Vector3(12, 2, 12) - glm::abs(side) * 11.f,
                       Layers::ShortWall)
        .GetComponent<Collider>()
        ->isStatic = true;
  const auto drop = [&](Vector3 at) {
    LootSpawner& loot = *world.FindFirst<LootSpawner>();
    const auto before = std::ranges::distance(loot.Spawned());
    while (std::ranges::distance(loot.Spawned()) == before) loot.SpawnLoot(at - 7.f * kUp, kUp);
  };
  // The second piece lies beside this wall, and so off the mesh.
  TankRange::AddWall({16.5f, 1, 0}, {1, 2, 10}, Layers::ShortWall)
      .GetComponent<Collider>()
      ->isStatic = true;
  Enemy({0, 0, 45});
  drop({-14, 0, 0});
  const AIController& driver = Drive();
  Steps(3);
  EXPECT_TRUE(driver.Engaged());

  // This piece is beside a wall but not shut in, so the bot can still come near enough. It drops
  // the fight for it, and the single pack at the end shows that the piece in the pen was left
  // alone.
  drop({15, 0, 0});
  Steps(3);
  EXPECT_FALSE(driver.Engaged());
  StepFor(8);
  EXPECT_EQ(bot->UserProfile()->Stats().TotalPacks(), 1);
}

TEST_F(AIControllerTest, InThePointsWarAFightPlansNoNewPaths) {
  Open("PointsWarMillbrook");
  Enemy({0, 0, 30});
  const AIController& driver = Drive();
  Steps();
  const Vector3 target = driver.Route().Target();
  // A fresh path would usually show as another target. The route has to keep the same one through
  // 20 steps of the fight.
  for (int step = 0; step < 20; ++step, Steps()) ASSERT_EQ(driver.Route().Target(), target);
}

TEST_F(AIControllerTest, InThePointsWarItLeavesThePointsForWhoeverShootsAtIt) {
  Open("PointsWarMillbrook");
  world.FindFirst<IntegralLootSpawner>()->SpawnLoot({0, 0, 45}, kForward, 3);
  StepFor(1);
  TankController& enemy = Enemy({6, 0, 30});
  const AIController& driver = Drive();
  StepFor(1);
  // The enemy is in front and within reach, yet the points come first until a shot from it is
  // reported.
  EXPECT_FALSE(driver.Engaged());
  EXPECT_TRUE(driver.Route().IsMoving());
  bot->EventShotReceived.Raise(enemy, TankArea::Front);
  Steps(2);
  EXPECT_EQ(driver.Engaged().Get(), &enemy);
}

TEST_F(AIControllerTest, InThePointsWarItPushesNobodyWhoIsParkedAlong) {
  Open("PointsWarMillbrook");
  world.FindFirst<IntegralLootSpawner>()->SpawnLoot({0, 0, 45}, kForward, 3);
  TankController& parked = Enemy({0, 0, 15});
  StepFor(1.5f);
  const AIController& driver = Drive();
  // The tank gets an input without a direction at each tick, so any move comes from being pushed.
  // It starts at z = 15 and may not pass 17, though it stands right on the way to the points at
  // 45.
  for (int tick = 1; tick < 150; ++tick, Steps()) parked.ApplyInput({.tick = tick});
  EXPECT_LT(parked.Position().z, 17);
  EXPECT_EQ(driver.Engaged().Get(), &parked);
}

TEST_F(AIControllerTest, NorWhoeverParksAfterTheyHaveTouched) {
  Open("PointsWarMillbrook");
  world.FindFirst<IntegralLootSpawner>()->SpawnLoot({0, 0, 45}, kForward, 3);
  TankController& other = Enemy({0, 0, 15});
  StepFor(1);
  bool hasTouched = false;
  bot->EventCollided.Bind(bot, [&] { hasTouched = true; });
  const AIController& driver = Drive();
  int tick = 0;
  // The tiny stick to and fro keeps the tank driving, and so not parked, without taking it away
  // from the bot's path. This ends with the first touch.
  for (; !hasTouched && tick < 300; ++tick, Steps())
    other.ApplyInput({.tick = tick + 1, .direction = {0, tick % 2 ? 0.1f : -0.1f}});
  const float before = other.Position().z;
  // From here on it stands still. The ticks go on from the count above, and 250 of them give the
  // bot time to push if it were going to.
  for (int end = tick + 250; tick < end; ++tick, Steps()) other.ApplyInput({.tick = tick + 1});
  EXPECT_TRUE(hasTouched);
  EXPECT_LT(other.Position().z, before + 2);
  EXPECT_EQ(driver.Engaged().Get(), &other);
}

TEST_F(AIControllerTest, AFlagBotGoesForTheEnemysFlagAndShootsAtTheNearest) {
  Open("FlagsMillbrook");
  // The bot's own base is behind it and the enemy's at (60, 60), so the target of the route tells
  // which flag it wants.
  world.FindFirst<CaptureTheFlagController>()->PlaceBases({0, 0, -60}, {60, 0, 60});
  TankController& near = Enemy({0, 0, 20});
  Enemy({-30, 0, 30});
  const AIController& driver =
      BotFactory::AddBot(*bot, GameMode::CaptureTheFlag, 1, NullBotChatHandler::Instance());
  Steps();
  EXPECT_EQ(driver.Route().Target(), Vector3(60, 0, 60));
  // Driving and fighting go on together: the enemy at 20 is engaged while the route still leads to
  // the flag.
  EXPECT_TRUE(driver.Route().IsMoving());
  EXPECT_EQ(driver.Engaged().Get(), &near);
}

TEST_F(AIControllerTest, TheNearestConquestBotDrivesIntoTheAreaPastAnEnemyAndItsMateFights) {
  Open("ConquestMillbrook");
  Put(*bot, {0, 0, -35});
  TankController& mate = Put(Join(GameTeam::A), {5, 0, -45});
  const auto drive = [](TankController& tank) -> const AIController& {
    tank.SetIsBot(true);
    return BotFactory::AddBot(tank, GameMode::Conquest, 1, NullBotChatHandler::Instance());
  };
  // The first bot is 35 from the centre, its mate about 45. Only the nearer one keeps driving; the
  // other stops for the same enemy.
  const AIController &nearest = drive(*bot), &other = drive(mate);
  TankController& enemy = Enemy({-10, 0, -18});
  Steps(2);
  EXPECT_EQ(nearest.Engaged().Get(), &enemy);
  EXPECT_TRUE(nearest.Route().IsMoving());
  EXPECT_LT(glm::length(nearest.Route().Target()), 10);
  EXPECT_EQ(other.Engaged().Get(), &enemy);
  EXPECT_FALSE(other.Route().IsMoving());

  // With the enemy inside the area, the mate too has to drive in instead of fighting from where it
  // stands.
  Put(enemy, Vector3(0));
  Steps(2);
  EXPECT_TRUE(other.Route().IsMoving());
  EXPECT_LT(glm::length(other.Route().Target()), 10);
}

TEST_F(AIControllerTest, AShotFromAfarTurnsTheGunOfABotInTheAreaButDoesNotDrawItOut) {
  Open("ConquestMillbrook");
  bot->SetIsBot(true);
  const AIController& driver =
      BotFactory::AddBot(*bot, GameMode::Conquest, 1, NullBotChatHandler::Instance());
  // At 75 behind the bot, this enemy is not noticed until its shot is reported.
  TankController& enemy = Enemy({0, 0, -75});
  Steps(2);
  EXPECT_FALSE(driver.Engaged());
  bot->EventShotReceived.Raise(enemy, TankArea::Back);
  Steps(2);
  EXPECT_EQ(driver.Engaged().Get(), &enemy);
  EXPECT_TRUE(driver.Route().IsMoving());
  // The target of the route stays within 10 of the centre: the bot answers the shot but does not
  // go after the enemy.
  EXPECT_LT(glm::length(driver.Route().Target()), 10);
}

TEST_F(AIControllerTest, AfterARespawnItForgetsTheWayOfItsLastLife) {
  Open();
  AIController& driver = Drive();
  Steps();
  const Vector3 old{70, 0, 70};
  // The old way is set by hand, so the check does not depend on what the bot had planned. The
  // event alone has to replace it.
  driver.FollowPath(std::array{old});
  bot->EventRespawn.Raise();
  EXPECT_NE(driver.Route().Corner(), old);
}

TEST_F(AIControllerTest, InThePointsWarItLooksForAFightAfterARespawn) {
  Open("PointsWarMillbrook");
  world.FindFirst<IntegralLootSpawner>()->SpawnLoot({0, 0, 45}, kForward, 3);
  StepFor(1);
  TankController& enemy = Enemy({6, 0, 30});
  const AIController& driver = Drive();
  StepFor(1);
  EXPECT_FALSE(driver.Engaged());
  // The scene is that of the test in which a shot draws the bot away from the points. Here the
  // respawn has the same effect, with no shot reported.
  bot->EventRespawn.Raise();
  Steps(2);
  EXPECT_EQ(driver.Engaged().Get(), &enemy);
}

TEST_F(AIControllerTest, OfflineBotsFollowThePlayersLuck) {
  StartOffline("FreeForAllMillbrook");
  const AIController& driver = *Tanks().back()->GetComponent<AIController>();
  const auto after = [&](int kills, int deaths) {
    // The numbers are added to the player's totals. A kill raises the level and a step without
    // news keeps it. The last call makes 2 kills and 1 death in all, and the death brings the
    // level down although a kill came with it.
    TankNetwork::BattleStats& stats = session.LocalController()->UserProfile()->Stats();
    stats.kills += kills;
    stats.deaths += deaths;
    Steps();
    return driver.Difficulty();
  };
  EXPECT_EQ(after(0, 0), BotDifficulty::Dummy);
  EXPECT_EQ(after(1, 0), BotDifficulty::Easy);
  EXPECT_EQ(after(0, 0), BotDifficulty::Easy);
  EXPECT_EQ(after(1, 1), BotDifficulty::Dummy);
}

TEST_F(AIControllerTest, AChattyBotAnswersOneGoodWishInTenAndNothingElse) {
  Open();
  AIController& driver =
      BotFactory::AddPveBot(*bot, std::make_shared<SimpleBotChatHandler>(), "hard");
  // Level names are matched with their case: "hard" is not "Hard", and an unknown name gives
  // Dummy.
  EXPECT_EQ(driver.Difficulty(), BotDifficulty::Dummy);
  std::vector<int> senders;
  // Seven kinds of message come 300 times each. If one kind is answered once in ten, about 30
  // answers are due; the wide margin of 15 allows for chance.
  for (int16_t message = 0; message < 7 * 300; ++message)
    driver.OnChatMessageReceived({0, static_cast<int16_t>(message % 7)},
                                 [&](const auto& answer) { senders.push_back(answer.senderId); });
  // The answers are held back: none within 0.9 seconds, and those that are due have come after
  // 3.1.
  StepFor(0.9f);
  EXPECT_THAT(senders, testing::IsEmpty());
  StepFor(2.2f);
  EXPECT_NEAR(senders.size(), 30, 15);
  EXPECT_THAT(senders, testing::Each(bot->UserId()));
}

}  // namespace
