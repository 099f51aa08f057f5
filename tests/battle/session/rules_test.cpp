/*
 * Plays out the rules of a battle on a session: what a kill scores in several modes, whom a shot
 * hurts, where a tank may appear and what a revenge costs. The fixture's helpers bring about a
 * wound, a kill, a return or a shot by calling the tank or the session directly, and the tests
 * then read the statistics, team scores or match status. Scores pile up within a test, so the
 * order of its kills matters, and the sums spell out what the steps added. Rules that depend on
 * time need the room stepped first.
 */
#include "battle/modes/game_status.h"
#include "battle/modes/integral_loot_spawner.h"
#include "battle/modes/player_stats_controller.h"
#include "battle/session/tank_spawn_point.h"
#include "data/gear/ammo_data.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "support/battle/shipped_match_test.h"

namespace {

class RulesTest : public ShippedMatchTest {
 protected:
  static TankNetwork::BattleStats& Stats(const TankController& tank) {
    return tank.UserProfile()->Stats();
  }
  // Far outside the map, facing along z.
  static void Put(TankController& tank, float x, float z) {
    tank.ForceState({.position = {500 + x, 0, z}, .shells = 1});
  }
  static void Wound(TankController& by, TankController& target, int energyLeft) {
    // The hit is worth the difference, so 0 kills a tank from whatever energy it has, and a
    // negative rest strikes harder than that.
    Hit hit(target.Energy() - energyLeft, by);
    target.ApplyHit(hit);
  }
  // Never with one shot.
  static void Kill(TankController& by, TankController& target) {
    // With 1 energy left the blow is 1 - 0 = 1, so the kill earns no bonus for a single shot.
    target.SetEnergy(1);
    Wound(by, target, 0);
  }
  static void Revive(TankController& tank) {
    tank.Reset();
    tank.Respawn(tank.Position(), {});
  }
  bool ShotHurts(TankController& who, TankController& target) {
    // From full energy, a loss can only be the work of this one shot, which is already settled
    // when TankFired returns.
    target.FullRecover();
    session.TankFired(who, session.StandardAmmo());
    return !target.FullEnergy();
  }
};

TEST_F(RulesTest, FirstBloodCombosRevengeAndOneShotsAddUp) {
  TankController& a = StartRoom("TeamBattleMillbrook");
  TankController &b = Join(GameTeam::B), &c = Join(GameTeam::B);

  Kill(a, b);
  // 11 for the kill and 11 for the first blood. The next kill brings 11 and a combo of 6, which
  // makes 39.
  EXPECT_EQ(Stats(a).score, 22);
  Kill(a, c);
  EXPECT_EQ(Stats(a).score, 22 + 11 + 6);
  Revive(b);
  // From full energy to 0 in one hit, on the tank that killed b: 11 for the kill, 6 for the
  // revenge and 6 for the one shot make 23.
  Wound(b, a, 0);
  EXPECT_EQ(Stats(b).score, 11 + 6 + 6);

  EXPECT_EQ(std::tuple(Stats(a).kills, Stats(a).deaths, Stats(a).combos, Stats(a).hasFirstKill),
            std::tuple(2, 1, 1, true));
  EXPECT_EQ(std::tuple(Stats(b).revengeKills, Stats(b).oneShotKills, b.WhoKilledMe()),
            std::tuple(1, 1, -1));
  EXPECT_EQ(session.TeamScores(),
            (OrderedMap<GameTeam, int>{{GameTeam::A, 39}, {GameTeam::B, 23}}));

  Wound(b, a, -50);
  EXPECT_EQ(Stats(a).deaths, 1) << "a wreck dies no second time";
}

TEST_F(RulesTest, WhoDidMostOfTheWorkGetsTheAssist) {
  TankController& killer = StartRoom("FreeForAllMillbrook");
  TankController &helper = Join(GameTeam::None), &victim = Join(GameTeam::None);
  while (victim.Energy() > victim.MaxEnergy() / 3) victim.InflictDamage(10, helper);
  // The helper has taken about two thirds of the energy in steps of 10, while the killer only
  // finishes the victim off.
  Kill(killer, victim);

  EXPECT_EQ(Stats(helper).score, 5);
}

TEST_F(RulesTest, ASelfKillScoresNothingButUsesUpTheFirstBlood) {
  TankController& clumsy = StartRoom("FreeForAllMillbrook");
  TankController &a = Join(GameTeam::None), &b = Join(GameTeam::None);
  // This uses up the first blood, so the kill that follows brings a plain 11 and not 22.
  Kill(clumsy, clumsy);
  Kill(a, b);

  EXPECT_EQ(std::tuple(Stats(clumsy).score, Stats(clumsy).kills, Stats(clumsy).deaths),
            std::tuple(0, 0, 1));
  EXPECT_EQ(Stats(a).score, 11);
}

TEST_F(RulesTest, InATeamMatchEachKillIsAPointButNotOnesOwnEnd) {
  TankController &a = StartRoom("TeamMatchMillbrook"), &b = Join(GameTeam::B);
  Kill(a, a);
  Revive(a);
  Kill(a, b);
  EXPECT_EQ(session.TeamScores(), (OrderedMap<GameTeam, int>{{GameTeam::A, 1}, {GameTeam::B, 0}}));
}

TEST_F(RulesTest, TheLastMenStandingScoreForSurviving) {
  TankController& a = StartRoom("LastTankMillbrook");
  TankController &b = Join(GameTeam::None), &c = Join(GameTeam::None);
  Kill(a, b);
  Kill(a, c);

  EXPECT_TRUE(b.DontRespawn());
  // The death of b leaves a and c alive with 40 each; the death of c then gives a 50 more as the
  // last one.
  EXPECT_EQ(std::tuple(Stats(a).score, Stats(b).score, Stats(c).score), std::tuple(40 + 50, 0, 40));
}

TEST_F(RulesTest, TheLastTankStandingIsNotDecidedWhileAPlayerHasATankLeft) {
  TankController& a = StartRoom("LastTankMillbrook");
  TankController& b = Join(GameTeam::None);
  // The spare tank lets b come back once, so the first kill must leave the clock running. The
  // second cuts it to 5 at once, without a step in between.
  b.UserProfile()->Profile().EquippedTanks().push_back(Get<TankData>("Skitter")->CreateItem());
  Steps();
  Kill(a, b);
  EXPECT_GT(session.Status()->GameTime(), 100);
  Revive(b);
  Kill(a, b);
  EXPECT_EQ(session.Status()->GameTime(), 5);
}

TEST_F(RulesTest, WhoNeverDiedStaysFirstHoweverManyDeathsThereAre) {
  TankController& survivor = StartRoom("LastTankMillbrook");
  TankController& victim = Join(GameTeam::None);
  Steps();
  Stats(victim).score = 100'000;
  for (int death = 1; death <= 12; ++death) {
    // The deaths are reported to the statistics alone, so no tank needs reviving. The victim's
    // huge score must not outweigh them.
    session.StatsController()->PlayerDied(*session.FindClient(victim.UserId()));
    session.Status()->SyncScores();
    EXPECT_EQ(session.Status()->Scores().front().playerId, survivor.UserId()) << death;
  }
}

TEST_F(RulesTest, InAChallengeTheWholeTeamScoresAndMoreForTheLastEnemy) {
  TankController& a = StartRoom("ChallengeMillbrook");
  TankController &mate = Join(GameTeam::A), &b = Join(GameTeam::B), &c = Join(GameTeam::B);
  Kill(a, b);
  EXPECT_EQ(Stats(mate).score, 10);
  Kill(a, c);
  // The mate has done nothing himself: he gets 10 for b, 10 for c, and 100 because c was the last
  // enemy.
  EXPECT_EQ(Stats(mate).score, 10 + 10 + 100);
}

TEST_F(RulesTest, InAPointsWarAWreckLosesItsBoosterAndAShareOfItsPoints) {
  const IntegralLootData& loot = IntegralLootSpawner::Data();
  TankController& a = StartRoom("PointsWarMillbrook");
  TankController& b = Join(GameTeam::None);
  b.SetIntegral(20);
  session.CollectedIntegralLoot(b, MapItemType::SpecialIntegral);
  Kill(a, b);
  EXPECT_FALSE(b.PossessIntegralBooster());
  EXPECT_EQ(b.Integral(), 20 - RoundToInt(20 * loot.KillDropPercentage()));

  session.CollectedIntegralLoot(a, MapItemType::NormalIntegral);
  session.CollectedIntegralLoot(a, MapItemType::SpecialIntegral);
  session.IntegralWarFinished(true);
  // Just a's own two finds count: nothing that b lost went straight to his killer, and the kill
  // brought no score.
  EXPECT_EQ(a.Integral(), loot.SingleNormalLootIntegral() + loot.OverSpecialLootCount());
  EXPECT_EQ(Stats(a).score, 0);
}

TEST_F(RulesTest, OutrightKillsDoNotOverflowTheDamageCount) {
  TankController& a = StartRoom("FreeForAllMillbrook");
  for (int i = 0; i < 2; ++i) session.PowerUpHit(&a, &Join(GameTeam::None), 1, 0, true);

  EXPECT_EQ(Stats(a).kills, 2);
  // The damage passed in was 1, yet an outright kill counts as a full tank's energy.
  EXPECT_EQ(Stats(a).damageInflicted, 2 * a.MaxEnergy());
}

TEST_F(RulesTest, ShotsSpareFriendsAndDodgers) {
  TankController& a = StartRoom("TeamBattleMillbrook");
  Put(a, 0, 0);
  for (const auto [team, hurt] :
       {std::pair(GameTeam::A, false), {GameTeam::None, false}, {GameTeam::B, true}}) {
    TankController& target = Join(team);
    Put(target, 0, 20);
    EXPECT_EQ(ShotHurts(a, target), hurt);
    // From here the target dodges, so even the enemy that was just hurt must come through three
    // shots unharmed.
    target.DodgeModifier.Put(1, 99);
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(ShotHurts(a, target));
    // Out of the line of fire, where the next target will stand.
    Put(target, 50, 0);
  }
  // Three targets take 1 + 3 shots each, which makes 12. The one hit is the first shot at the tank
  // of team B.
  EXPECT_EQ(Stats(a).Shots(), 12);
  EXPECT_EQ(Stats(a).Hits(), 1);
}

TEST_F(RulesTest, AServerTriesAMissAgainstTheLastSecond) {
  TankController& a = StartRoom("FreeForAllMillbrook");
  TankController& target = Join(GameTeam::None);
  Put(a, 0, 0);
  Put(target, 0, 20);
  target.OnStartServer();  // Begins its history here.
  // The shot runs along z at x = 500, so 30 to the side it can hit only the place held before. The
  // position checked below shows that looking back does not move the target.
  Put(target, 30, 20);

  EXPECT_TRUE(ShotHurts(a, target));
  EXPECT_EQ(target.Position(), Vector3(530, 0, 20));
}

TEST_F(RulesTest, TheSpawnPointIsAFreeOneFarFromTheTanks) {
  const TankController& tank = StartRoom("FreeForAllMillbrook");
  const auto distance = [&](const SceneObject* point) {
    return glm::distance(point->Position(), tank.Position());
  };
  const SceneObject* first = session.SelectSpawnPoint(GameTeam::None, false);
  for (const auto& point : session.SpawnPoints()) {
    if (point->Team() == GameTeam::None) EXPECT_LE(distance(&point->Object()), distance(first));
  }
  // Choosing a point reserves it: after 5 seconds the first is still taken, and 0.2 seconds later
  // it is free and the best again.
  StepFor(5);
  EXPECT_NE(session.SelectSpawnPoint(GameTeam::None, false), first);
  StepFor(0.2f);
  EXPECT_EQ(session.SelectSpawnPoint(GameTeam::None, false), first);
}

TEST_F(RulesTest, EachTeamStartsAtItsOwnEndAndNoTankOnAnother) {
  StartRoom("FlagsMillbrook");
  for (int player = 1; player < 8; ++player) Join(player % 2 ? GameTeam::B : GameTeam::A);
  for (const TankController* tank : Tanks()) {
    // Team A's end lies at negative z; the sign makes both ends positive.
    EXPECT_GT(tank->Position().z * (tank->Team() == GameTeam::A ? -1 : 1), 50);
    for (const TankController* other : Tanks())
      EXPECT_TRUE(other == tank || glm::distance(tank->Position(), other->Position()) > 10);
  }
}

TEST_F(RulesTest, NobodyReturnsBesideAnEnemyInHisBase) {
  StartRoom("FlagsMillbrook");
  TankController& enemy = Join(GameTeam::B);
  for (const auto& point : session.SpawnPoints()) {
    if (point->Team() != GameTeam::A) continue;
    enemy.ForceState({.position = point->Object().Position()});
    // Long enough for an earlier reservation to lapse, so that the enemy is what rules the point
    // out.
    StepFor(5.2f);
    EXPECT_NE(session.SelectSpawnPoint(GameTeam::A, false), &point->Object());
  }
}

TEST_F(RulesTest, InABesiegedBaseNobodyReturnsOnAFriend) {
  StartRoom("FlagsMillbrook");
  // Both enemies stand in the half of A, and the three friends who then arrive must still find
  // places 10 apart from everyone.
  for (const float x : {-20.f, 20.f}) Join(GameTeam::B).ForceState({.position = {x, 0, -50}});
  for (int friends = 0; friends < 3; ++friends) Join(GameTeam::A);
  for (const TankController* tank : Tanks()) {
    for (const TankController* other : Tanks())
      EXPECT_TRUE(other == tank || glm::distance(tank->Position(), other->Position()) > 10);
  }
}

TEST_F(RulesTest, ARevengeCostsByCountAndRank) {
  const auto& ranks = catalogue.ranks;
  User::Profile::Data().SetRevengePrice(std::vector<RevengeElement>{
      {2, {}, {}, 20}, {2, ranks[5], ranks[10], 30}, {1, ranks[5], ranks[10], 5}});
  // Count 2 at rank 7 fits both entries for 2 and costs 30; at rank 12 only the one without ranks
  // fits, for 20. Count 9 falls back on the entries for 2. Count 1 at rank 12 and count 0 fit no
  // entry and cost nothing.
  for (const auto [count, rank, price] :
       {std::tuple(2, 7, 30), {2, 12, 20}, {9, 7, 30}, {1, 12, 0}, {0, 7, 0}})
    EXPECT_EQ(session.GetRevengeCost(count, ranks[rank]), price) << count << " " << rank;
}

}  // namespace
