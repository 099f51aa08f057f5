/*
 * Blinds the target as soon as it is known, and lasts 1 longer than the skill's `ColdTime`: 5 for
 * a cold time of 4, and 1 without a skill.
 */
#include "battle/ammo/smokeboob_ammo_controller.h"

#include "battle/skills/debuff_controller.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(SmokeboobAmmoController);

float SmokeboobAmmoController::Duration() const {
  return (_blindSkill ? _blindSkill->cdTime().ColdTime() : 0) + 1;
}

void SmokeboobAmmoController::AttachTarget(TankController& target) {
  SpecialAmmoController::AttachTarget(target);
  if (!target.IsServer()) {
    Log::Debug("执行几次-----");
    DebuffController::Inflict(target, _blindSkill);
  }
  // Must follow the base call, which sets the `_target` that this reads.
  RaiseStart();
}
