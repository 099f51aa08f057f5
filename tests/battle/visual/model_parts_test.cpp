// The small components that models and effects may carry.
#include "battle/effects/tank_shot_effects.h"
#include "battle/visual/turret.h"
#include "core/behaviours/render_switches.h"
#include "engine/graphics/shader_globals.h"
#include "support/battle/looks_test.h"

namespace {

using ModelPartsTest = WorldTest;

// The shadow takes over only x, z and the heading of its tank, while the detached part takes its
// place and full rotation.
TEST_F(ModelPartsTest, AShadowStaysOnTheGroundAndADetachedPartFollowsUntilItsParentGoes) {
  SceneObject& tank = Load(R"({"children": [
      {"name": "Shadow", "components": [{"type": "TankFakeShadow"}]},
      {"name": "Glow", "components": [{"type": "FollowDetachedParent"}]}]})");
  const SceneObject &shadow = *tank.Find("Shadow"), &glow = *tank.Find("Glow");
  Frames();
  tank.SetPosition({3, 2, 4});
  tank.SetEulerAngles({20, 90, 0});
  Frames();
  // The tank stands at height 2 and is pitched by 20 degrees, but the shadow stays at height 0 and
  // keeps just the turn of 90, which points it to the right.
  EXPECT_LT(glm::distance(shadow.Position(), Vector3(3, 0, 4)), 0.01f);
  EXPECT_LT(Angle(shadow.Forward(), kRight), 0.1f);
  EXPECT_LT(Angle(glow.Forward(), tank.Rotation() * -kUp), 0.1f);

  tank.DestroyNow();
  Frames();
  // The glow outlives the tank because it no longer hangs below it, and it stays where it was
  // last.
  EXPECT_LT(glm::distance(glow.Position(), Vector3(3, 2, 4)), 0.01f);
}

TEST_F(ModelPartsTest, ASecondShotRenewsTheSpinOfTheBarrels) {
  SceneObject& gun = Load(R"({"children": [{"name": "Barrels"}], "components": [
      {"type": "TankRotateEffect", "rotateGos": [{"go": "Barrels", "rotate": [0, 0, 40], "time": 1}]}]})");
  for (const double seconds : {0.5, 3.0}) {
    gun.GetComponent<TankRotateEffect>()->play();
    RunFor(seconds);
  }
  // The first play is cut off after 0.5 s and has turned 20 degrees. The second gets its full
  // second and adds 40, which makes 60. Ignoring the second play would leave 40, and adding the
  // unused time would give 80.
  EXPECT_NEAR(gun.Find("Barrels")->LocalEulerAngles().z, 60, 2);
}

TEST_F(LooksTest, ATankWithoutASunShadowStandsOnABlob) {
  Service<QualityLevel>().SetLevelNumber(0);
  Service<ShaderGlobals>().maximumLod = ShaderGlobals::kLodOfShadows - 1;
  Begin();
  const SceneObject& blob = *BodyOf(Own()).Object().Find("Shadow/Blob");
  EXPECT_TRUE(blob.ActiveInHierarchy());
  photographer.Save("tank_shadow_low");
  Own().TankVisual().Explode();
  EXPECT_FALSE(blob.ActiveInHierarchy());
  Own().Respawn({20, 0, 0}, {});
  EXPECT_TRUE(blob.ActiveInHierarchy());
  Service<QualityLevel>().SetLevelNumber(1);
  // The level of quality alone decides here: maximumLod is still below the shadows, and no frame
  // has passed since the change.
  EXPECT_FALSE(blob.ActiveInHierarchy());
}

TEST_F(LooksTest, TheModelsFollowTanksThatAreMovedAtAStroke) {
  Begin();
  // Both the player's own tank and another one are tried, since either could lag behind after a
  // jump of 300.
  for (TankController* tank : {&Own(), &Opponent({0, 0, 12}, 0)}) {
    tank->ForceState({.position = tank->Position() + Vector3(300, 0, 0)});
    Steps(30);
    EXPECT_LT(glm::distance(BodyOf(*tank).Object().Position(), tank->Position()), 0.1f);
  }
}

TEST_F(LooksTest, ATurretsProbeFindsTheLivingTankAheadAndHarmsNobody) {
  Begin();
  TankController& other = Opponent({0, 0, 12}, 0);
  Turret& turret = Own().Turret().AddComponent<Turret>();
  Steps();
  // The other tank faces away, so the probe ends at the rear of its hull, half a hull length
  // before its centre, and reports the back as hit.
  EXPECT_NEAR(turret.Aim().Position().z, other.Position().z - TankController::kHullSize.z / 2,
              0.1f);
  EXPECT_EQ(turret.Fire().hitArea, TankArea::Back);
  EXPECT_EQ(other.Energy(), other.MaxEnergy());
}

}  // namespace
