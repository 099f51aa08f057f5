// To look at all of it: BRAKMOR_PICTURES=pictures ./test battle 'SkillLooks*'
#include "battle/ammo/ammo_effect_controller.h"
#include "battle/ammo/special_ammo_controller.h"
#include "battle/drones/drone_visual.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/skills/skill_effect_controller.h"
#include "data/gear/skill_data.h"
#include "engine/graphics/renderer.h"
#include "support/battle/looks_test.h"

namespace {

struct SkillLooks : LooksTest {
  SkillLooks() {
    Begin();
    tank = &Opponent({0, 0, 9}, 120);
    // A drone's place is made by hand, so that looks which belong on a drone have something to
    // hang on.
    Look({6, 7, -11}, {0, 1.5f, 0}, 45);
    SceneObject& drone = tank->Object().AddChild("Drone");
    drone.SetLocalPosition({3, 4, 0});
    tank->DroneVisual = &drone.AddComponent<DroneVisual>();
    Frames(10);
  }
  // The measure of these tests: a look adds renderers below the tank, and the number must fall
  // back once it is gone.
  size_t Drawn() const { return tank->Object().GetComponentsInChildren<Renderer>().size(); }

  Ref<TankController> tank;
};

TEST_F(SkillLooks, EachIsDrawnAndGoesWithItsSkill) {
  const size_t bare = Drawn();
  for (const Def<SkillData>& skill : catalogue.skills) {
    SCOPED_TRACE(skill->Name());
    tank->AddSkill(skill);
    const SkillControllerBase* held = tank->GetSkill(IdOf(skill));
    // A skill that leaves no controller on the tank, or one without looks, has nothing to draw
    // here.
    if (!held) continue;
    const auto looks = held->Object().GetComponentsInChildren<SkillEffectController>();
    if (looks.empty()) continue;
    for (SkillEffectController* look : looks) look->Play();
    RunFor(0.3);
    // Its only look is the bubble, which hangs on the model.
    if (skill->Name() != "Barrier") EXPECT_GT(Drawn(), bare);
    photographer.Save("skill_" + skill->Name());
    // Removed at once and not at the end of a frame, so that the count on the next line is already
    // true.
    held->Object().DestroyNow();
    EXPECT_EQ(Drawn(), bare);
  }
  EXPECT_THAT(log.Lines(Log::Level::Warning), testing::IsEmpty());
}

TEST_F(SkillLooks, OfAllShellsOnlySmokeFillsThePlayersScope) {
  const auto shown = [&] {
    // Half a second first, so that a change made just before has time to take effect.
    RunFor(0.5);
    const auto looks = Own().Object().GetComponentsInChildren<SkillEffectController>();
    return std::ranges::any_of(looks, &SkillEffectController::IsShown);
  };
  for (const char* shell : {"smoke", "flame", "electro_magnetic"}) {
    SCOPED_TRACE(shell);
    SpecialAmmoController::Launch(Asset<ObjectTemplate>(std::string("skills/ammo/") + shell), *tank,
                                  Own());
    EXPECT_TRUE(shown());
    Own().ActiveEffect(false);
    // With the effects switched off, flame and electro_magnetic must vanish, and smoke alone
    // stays.
    EXPECT_EQ(shown(), std::string_view(shell) == "smoke");
    Own().ActiveEffect(true);
    EXPECT_TRUE(shown());
    // The looks must also end by themselves, before the next shell is launched.
    RunFor(6);
    EXPECT_FALSE(shown());
  }
}

TEST_F(SkillLooks, AFireDoesNotBetrayATankThatCloaksItself) {
  SpecialAmmoController::Launch(Asset<ObjectTemplate>("skills/ammo/flame"), Own(), *tank);
  const auto flames = [&] {
    size_t drawn = 0;
    // Counts what is drawn below the fires alone, so the tank's own renderers play no part.
    for (const auto* fire : tank->Object().GetComponentsInChildren<FlameController>())
      drawn += fire->Object().GetComponentsInChildren<Renderer>().size();
    return drawn;
  };
  RunFor(0.5);
  EXPECT_GT(flames(), 0);
  // The flag and the call go together here; the fire must then stop being drawn although it was
  // burning before.
  tank->InCloak = true;
  tank->ApplyCloak(true);
  RunFor(0.5);
  EXPECT_EQ(flames(), 0);
}

TEST_F(SkillLooks, ThoseOfShellsFadeAndGo) {
  for (const Def<SkillData>& skill : catalogue.skills) {
    if (!skill->SpecialAmmo().AmmoTemplate()) continue;
    SCOPED_TRACE(skill->Name());
    // Counted anew for each shell, since an earlier one may have changed the tank.
    const size_t bare = Drawn();
    SpecialAmmoController::Launch(skill->SpecialAmmo().AmmoTemplate(), Own(), *tank);
    // Finisher shows itself on a tank that is nearly dead, so the energy is lowered after the
    // launch, and the look is caught after 0.25 seconds instead of 1.
    if (skill->Name() == "Finisher") tank->SetEnergy(1);
    RunFor(skill->Name() == "Finisher" ? 0.25 : 1);
    EXPECT_GT(Drawn(), bare);
    photographer.Save("shell_" + skill->Name());
    EXPECT_TRUE(RunUntil([&] { return Drawn() == bare; }));
  }
  EXPECT_THAT(log.Lines(Log::Level::Warning), testing::IsEmpty());
}

}  // namespace
