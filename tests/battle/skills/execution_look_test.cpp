/*
 * Checks that a client shows the look of an execution when a marked enemy falls to the mark, and
 * not when the damage alone kills him.
 */
#include "battle/ammo/ammo_effect_controller.h"
#include "battle/ammo/special_ammo_controller.h"
#include "data/gear/skill_data.h"
#include "support/battle/card_test.h"

namespace {

// The player's shell has marked the enemy, in a room.
struct ExecutionLook : CardTest {
  ExecutionLook() {
    OpenRoom();
    SpecialAmmoController::Launch(Get<SkillData>("Finisher")->SpecialAmmo().AmmoTemplate(),
                                  *decides.player, *decides.enemy);
    Run(0.3f);
  }
  bool ShowsAfter(int damage) {
    decides.enemy->InflictDamage(damage, *decides.ally, {}, false, false, true);
    Run(0.3f);
    EXPECT_TRUE(shows.enemy->IsDead());
    return shows.enemy->Object().GetComponentInChildren<ClanSkillKillController>();
  }
};

TEST_F(ExecutionLook, AClientShowsAnExecution) {
  // This damage leaves 1 energy, so the death that ShowsAfter demands has to come from the mark.
  EXPECT_TRUE(ShowsAfter(decides.enemy->Energy() - 1));
}

TEST_F(ExecutionLook, AClientShowsNoneForAnotherDeath) { EXPECT_FALSE(ShowsAfter(1'000'000)); }

}  // namespace
