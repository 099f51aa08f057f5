// What single cards do, beyond the contract of every_card_test.cpp.
#include "battle/drones/drone_visual.h"
#include "battle/powerups/cast_position.h"
#include "battle/scene/item.h"
#include "battle/skills/debuff_controller.h"
#include "battle/skills/skill_effect_controller.h"
#include "data/gear/card_kinds.h"
#include "data/gear/skill_data.h"
#include "engine/graphics/renderer.h"
#include "support/battle/card_test.h"

namespace {

// Runs on a server alone, so these tests read only the deciding side. The tests further down that
// use CardTest directly open a room instead, because they compare what the client shows.
class CardRulesTest : public CardTest {
 protected:
  CardRulesTest() { OpenServer(); }

  static int Lost(const TankController& tank) { return tank.MaxEnergy() - tank.Energy(); }
  // The energy a card should take when its strength is a multiple of the player's base damage.
  // Fractions round up: a base of 15 and a multiplier of 0.3 give 4.5, hence 5.
  int Blows(float multiplier) const {
    return CeilToInt(static_cast<float>(player().CurrentAttributes().BaseDamage()) * multiplier);
  }
  TankController& player() const { return *decides.player; }
  TankController& enemy() const { return *decides.enemy; }
};

TEST_F(CardRulesTest, ACastPositionIsOnTheMapOrRefused) {
  constexpr float kInfinity = std::numeric_limits<float>::infinity();
  for (const Vector3& bad : {Vector3(500, 0, 0), {0, 0, -90}, {NAN, 0, 0}, {0, kInfinity, 0}})
    EXPECT_FALSE(CheckCastPosition(bad));
  // Only x and z of the request count; the height of 900 is replaced by the ground's.
  EXPECT_EQ(CheckCastPosition({3, 900, 4}), Vector3(3, 0, 4));
  // A refused place finishes the card within the cast itself, and the caster stays where he was.
  EXPECT_TRUE(Play("Teleport", nullptr, Vector3(500, 0, 0)).IsFinished());
  Run(0.2f);
  EXPECT_EQ(player().Position(), Vector3(0));
}

TEST_F(CardRulesTest, HitsShortenAShieldAndItsCoolDown) {
  Ref shield = &Play("Shield");
  float penalties = 0;
  shield->EventPenalty.Bind(&hud, [&](float seconds, float, UniqueId) { penalties += seconds; });
  const int through = Shoot(enemy(), player());
  Shoot(enemy(), player());

  EXPECT_EQ(penalties, 2);
  // The two hits add up to a penalty of 2 seconds, so a shield of 8 seconds is gone after about 6.
  // The last shot then meets a bare tank and gives the full damage to compare with.
  EXPECT_NEAR(SecondsUntil([&] { return !shield; }), 6, 0.1f);
  EXPECT_LT(through, Shoot(enemy(), player()) / 2);
}

TEST_F(CardRulesTest, OfTwoCardsOfAKindTheLaterOneCounts) {
  for (const auto& [card, mark] : {std::pair("Shield", &TankController::IsShielded),
                                   {"Cloak", &TankController::InCloak},
                                   {"Jammer", &TankController::IsAntiRadar}}) {
    PowerUpControllerBase& first = Play(card);
    const Ref second = &Play(card);
    // Both cards have set the same mark. Ending the first must not clear it while the second still
    // runs, as a plain reset to false would.
    first.Finish();
    Run(0.1f);
    EXPECT_TRUE(player().*mark) << card;
    second->Finish();
    Run(0.1f);
    EXPECT_FALSE(player().*mark) << card;
  }
}

TEST_F(CardRulesTest, TwoGasBombsConfuseUntilTheLaterOneEnds) {
  const PowerUpControllerBase& first = Play("Vertigo");
  Run(4);
  EXPECT_NEAR(first.Timer(), 1, 0.1f) << "The button counts from the blast.";
  Play("Vertigo");
  // The first blast comes about 3 seconds after its cast and the second about 7 seconds after the
  // start. At 12 seconds only the later hold is left, and by 15.2 seconds that has gone too.
  Run(8);
  EXPECT_EQ(enemy().Hallucinogenic.Count(), 1);
  Run(3.2f);
  EXPECT_FALSE(enemy().OppositeDirection());
}

TEST_F(CardRulesTest, ALifeShieldTakesHitsFirstAndIsOnlyToppedUp) {
  const Ref first = &Play("Overhaul");
  const int size = player().MaxEnergy() / 4;
  // The damage stays 10 short of the shield's size, so the shield takes all of it and keeps 10.
  player().InflictDamage(size - 10, enemy());
  EXPECT_EQ(player().SecondEnergy, 10);

  const Ref second = &Play("Overhaul");
  Run(0.1f);
  // The second card fills the running shield up to its size, not to size + 10, and ends without a
  // shield of its own.
  EXPECT_FALSE(second);
  EXPECT_EQ(player().SecondEnergy, size);
  EXPECT_EQ(player().SecondMaxEnergy, size);

  // The shield absorbs its whole size, the remaining 7 points reach the tank, and the emptied
  // shield ends the first card.
  player().InflictDamage(size + 7, enemy());
  Run(0.1f);
  EXPECT_EQ(Lost(player()), 7);
  EXPECT_FALSE(first);
}

// Clients judge by the energy alone whether a tank lives.
TEST_F(CardRulesTest, ATeamRepairHealsTheLivingAndLeavesWrecksEmpty) {
  TankController& wreck = Join(GameTeam::A);
  session.PowerUpHit(&enemy(), &wreck, 1, 0, true);
  ASSERT_TRUE(wreck.IsDead());
  decides.ally->InflictDamage(10, enemy());

  Play("TeamRepair");
  EXPECT_EQ(Lost(*decides.ally), 0);
  EXPECT_EQ(wreck.Energy(), 0);
}

TEST_F(CardRulesTest, ThornsReturnShellsAloneUnlessTheShooterDodges) {
  Play("Thorns");
  const int damage = Shoot(enemy(), player());
  // This damage comes without a shell. If it were returned as well, the loss checked below would
  // be 5 points higher than half the shell's damage.
  player().InflictDamage(10, enemy());
  EXPECT_EQ(Lost(enemy()), 0);
  Run(0.4f);
  EXPECT_EQ(Lost(enemy()), damage / 2);

  // With this much dodge the enemy escapes the returned shell, so his loss stays as it was after
  // the first one.
  enemy().DodgeModifier.Put(99, 99);
  Shoot(enemy(), player());
  Run(0.4f);
  EXPECT_EQ(Lost(enemy()), damage / 2);
}

TEST_F(CardRulesTest, TheMagazineCountsEverySecondShotAndASecondCardIsWasted) {
  const Ref magazine = &Play("Magazine");
  EXPECT_TRUE(Play("Magazine").IsFinished());
  // The raised event stands in for a shot. Starting from two shells, the display goes to 1, stays
  // at 1 and then drops to 0, so a shell leaves with the first and third shot.
  for (const int left : {1, 1, 0}) {
    player().Fired().Raise(TankController::StandardAmmo());
    Run(0.1f);
    EXPECT_EQ(player().AmmoutUiShowShells(), left);
    EXPECT_EQ(player().MaxShells(), 2);
  }
  player().SetShells(1);
  Run(0.1f);
  EXPECT_FALSE(magazine);
}

TEST_F(CardRulesTest, AnAreaServesItsSideWhileItIsInside) {
  Play("Bastion");
  // The area lies around the caster at the origin. A distance of 10 still counts as inside and
  // 10.1 does not, and the bonus goes as soon as the ally has stepped out.
  decides.ally->Object().SetPosition({-10, 0, 0});
  Run(0.1f);
  EXPECT_EQ(decides.ally->ArmorModifier.Count(), 1);
  EXPECT_EQ(enemy().ArmorModifier.Count(), 0);
  decides.ally->Object().SetPosition({-10.1f, 0, 0});
  Run(0.1f);
  EXPECT_EQ(decides.ally->ArmorModifier.Count(), 0);
}

TEST_F(CardRulesTest, AMineWaitsForAnEnemyAndHitsAllInItsBlastOnce) {
  TankController& bystander = Join(GameTeam::B);
  bystander.Object().SetPosition({-5, 0, 6});
  const Ref mine = &Play("Mine", nullptr, decides.ally->Position());
  Run(2);
  enemy().Object().SetPosition({-5, 0, -3});
  // A wait of a full second shows that the mine was still there after the first two, although an
  // ally stood on it and the bystander was near enough to be caught by the blast later.
  EXPECT_NEAR(SecondsUntil([&] { return !mine; }), 1, 0.1f);
  EXPECT_EQ(Lost(enemy()), Blows(2));
  EXPECT_EQ(Lost(bystander), Blows(2));
  EXPECT_EQ(Lost(*decides.ally), 0);
}

TEST_F(CardRulesTest, ATurretNeedsALineOfSightAndAHelicopterNone) {
  Play("Sentry", nullptr, Vector3(-10, 0, 0));  // The two friends stand in the way.
  Run(5.5f);
  EXPECT_EQ(Lost(enemy()), 0);
  Play("Gunship", nullptr, Vector3(-10, 0, 0));
  Run(5.5f);
  // The loss is that of two helicopter hits alone, although the turret has had 11 seconds by now.
  EXPECT_EQ(Lost(enemy()), 2 * Blows(0.6f));
}

TEST_F(CardRulesTest, ATurretThatComesDownOnAnEnemyShootsAtHim) {
  // Half a unit from the enemy's centre, the turret has him right beside it, where a search for a
  // free line could easily miss him.
  Play("Sentry", nullptr, enemy().Position() + 0.5f * kRight);
  Run(5.5f);
  EXPECT_EQ(Lost(enemy()), 2 * Blows(0.3f));
}

TEST_F(CardRulesTest, ASeekerCrossesTheMapAndItsBlastFallsOff) {
  // Goes through the same check as a cast, so the enemy stands on a place that the map accepts.
  const Vector3 corner = *CheckCastPosition({55, 0, 55});
  enemy().Object().SetPosition(corner);
  Ref seeker = &Play("Seeker");
  EXPECT_LT(SecondsUntil([&] { return !seeker; }), 12);
  EXPECT_EQ(Lost(enemy()), Blows(2));

  TankController& bystander = Join(GameTeam::B);
  enemy().Object().SetPosition({0, 0, 2.9f});
  // The seeker goes off beside the near enemy within 0.1 seconds. The bystander, about 8 units
  // from him, gets Blows(1), where a direct hit costs Blows(2).
  bystander.Object().SetPosition({7.5f, 0, 0});
  Play("Seeker");
  Run(0.1f);
  EXPECT_EQ(Lost(bystander), Blows(1));
}

TEST_F(CardRulesTest, AMagnetCollectsWhatLiesWithinItsRadius) {
  Item& pack = *Item::Of(Asset<ObjectTemplate>("items/fix_pack"));
  const Ref near = &pack.Drop(Item::SpawnType::TankDestructionDrop, {0, 0, 17});
  const Ref far = &pack.Drop(Item::SpawnType::TankDestructionDrop, {0, 0, -18.5f});
  Play("Magnet");
  Run(1);
  EXPECT_FALSE(near);
  EXPECT_TRUE(far);
}

TEST_F(CardRulesTest, ASelfDestructionPassesTheCastersShield) {
  Play("RevengeShield");
  Play("SelfDestruct");
  Run(4.1f);
  EXPECT_TRUE(player().IsDead() && enemy().IsDead() && decides.ally->IsAlive());
  // The caster's own death adds nothing to his statistics: the sum is the enemy's energy alone.
  EXPECT_EQ(player().UserProfile()->Stats().damageInflicted, enemy().MaxEnergy());
}

TEST_F(CardRulesTest, ARespawnBringsItsShield) {
  session.PowerUpHit(&enemy(), &player(), 1, 0, true);
  SecondsUntil([&] { return player().IsAlive(); });
  EXPECT_EQ(Shoot(enemy(), player()), 0);
  // Outlasts the 4 seconds of the shield that came with the respawn.
  Run(4.1f);
  EXPECT_GT(Shoot(enemy(), player()), 0);
}

TEST_F(CardTest, AnEnemysMineShowsOnlyWhileItIsScanned) {
  OpenRoom();
  Play("Mine", decides.enemy.Get());
  Run(0.2f);
  // FindFirst takes whichever card it meets, so the mine is looked up while it is the only one in
  // the world.
  const SceneObject& mine = shows.world->FindFirst<PowerUpControllerBase>()->Object();
  const auto seen = [&] {
    return mine.Find("Ours")->ActiveSelf() || mine.Find("Theirs")->ActiveSelf();
  };
  // Neither the player's own mine nor a scan by the other side may reveal the enemy's mine. The
  // display later counts 1, so the player's own is left out there too.
  Play("Mine");
  Play("Minesweeper", decides.enemy.Get());
  Run(0.2f);
  EXPECT_FALSE(seen());

  const Ref scan = &Play("Minesweeper", decides.ally.Get());
  Run(0.2f);
  EXPECT_TRUE(seen());
  EXPECT_EQ(shows.display->mines, 1);
  scan->Finish();
  Run(0.2f);
  EXPECT_FALSE(seen());
  EXPECT_EQ(shows.display->mines, 0);
}

TEST_F(CardTest, AnEnemyWhoReturnsIsSeenThroughCoverAgain) {
  OpenRoom();
  const Ref xRay = &Play("XRay");
  const auto seen = [&] { return shows.enemy->TankVisual().VisualMode() == TankVisualMode::XRay; };
  Run(0.5f);
  EXPECT_TRUE(seen());
  // The death takes the enemy's see-through look away while the card goes on. The card has to
  // apply it again after the respawn.
  session.PowerUpHit(decides.player.Get(), decides.enemy.Get(), 1, 0, true);
  Run(0.5f);
  EXPECT_FALSE(seen());
  decides.enemy->InstantRespawnTime();
  Run(1);
  EXPECT_TRUE(shows.enemy->IsAlive() && seen());
  xRay->Finish();
  Run(0.5f);
  EXPECT_FALSE(seen());
}

TEST_F(CardTest, ACalledDroneHidesWithItsCloakedTank) {
  OpenRoom();
  Play("Escort");
  const Ref cloak = &Play("Cloak");
  Run(2);
  // The client's drone is checked, which has to follow the look of its tank both into the cloak
  // and out of it.
  const auto& drone = *shows.world->FindFirst<DroneVisual>();
  EXPECT_EQ(drone.Mode(), DroneVisual::VisualMode::Cloak);
  cloak->Finish();
  Run(2);
  EXPECT_EQ(drone.Mode(), DroneVisual::VisualMode::Base);
}

TEST_F(CardTest, ACloakDoesNotClearABlindedPlayersView) {
  OpenRoom();
  const auto clouds = [&] {
    int seen = 0;
    for (const auto* effect :
         shows.player->Object().GetComponentsInChildren<SkillEffectController>())
      seen += static_cast<int>(effect->Object().GetComponentsInChildren<Renderer>().size());
    return seen;
  };
  {
    // Makes the client's world the current one, so that the debuff's effects are created there and
    // not in the server's.
    const World::Scope scope(*shows.world);
    DebuffController::Inflict(*shows.player, Get<SkillData>("Blindness"));
  }
  Run(0.2f);
  EXPECT_GT(clouds(), 0);
  Play("Cloak");
  Run(0.5f);
  ASSERT_TRUE(shows.player->InCloak);
  EXPECT_GT(clouds(), 0);
}

TEST_F(CardTest, AnAreaClosesOnlyItsOwnBubbles) {
  OpenRoom();
  Play("Bastion");
  const Ref theirs = &Play("Bastion", decides.enemy.Get());
  Run(0.5f);
  ASSERT_TRUE(shows.enemy->ShieldTankController);
  const Ref bubble = shows.ally->ShieldTankController;
  // Both areas run at once. Ending the enemy's must close the bubble over his tank and leave the
  // ally's, which belongs to the other card.
  theirs->Finish();
  Run(0.5f);
  EXPECT_FALSE(shows.enemy->ShieldTankController);
  EXPECT_TRUE(bubble);
}

TEST_F(CardTest, AClientShowsEveryShotOfATurret) {
  OpenRoom();
  int hits = 0, tracers = 0;
  decides.enemy->EventHitReceived.Bind(&hud, [&] { ++hits; });
  Play("Sentry");
  Run(0.2f);
  const SceneObject& tracer = *shows.display->button->Object().Find("Look/Tracer");
  bool flying = false;
  SecondsUntil(
      [&] {
        // Counts the moments when the tracer turns on, not the frames it is on. The exchange
        // stores the new state before the right side reads it, so off, on, on gives 0, 1, 0.
        // Returning false keeps the wait going for its full time.
        tracers += !std::exchange(flying, tracer.ActiveSelf()) && flying;
        return false;
      },
      11.3f);
  EXPECT_EQ(hits, 8);
  EXPECT_EQ(tracers, hits);
}

}  // namespace
