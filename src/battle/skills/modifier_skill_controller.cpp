/*
 * Writes a skill's modifiers into five sets of its tank, as one entry per set under the skill's
 * key. `ForEachSet` pairs each set with its value, so that applying, stacking and removing cover
 * the same five. `_count` holds the number of stacks in place and decides whether a call may
 * change anything.
 */
#include "battle/skills/modifier_skill_controller.h"

#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ModifierSkillController);

namespace {

// Calls `visit(set, value)` for each of the tank's sets that a skill writes.
void ForEachSet(TankController& tank, const ModifierData& modifiers, auto visit) {
  visit(tank.PowerUpTimeModifier, modifiers.PowerUpTime());
  visit(tank.RadioSignalModifier, modifiers.RadioSignal());
  visit(tank.RadioJammingModifier, modifiers.RadioJamming());
  visit(tank.MapFovModifier, modifiers.MapFOV());
  visit(tank.SkillAttributeModifiers, modifiers.Attributes());
}

}  // namespace

const ModifierData& ModifierSkillController::Modifiers() const { return Data()->Modifiers(); }

bool ModifierSkillController::ApplyModifiers() {
  // A stack from `AccumulateModifiers` counts as applied too, so after one this changes nothing.
  if (!Tank() || _count != 0) return false;
  Log("Applying modifiers");
  ForEachSet(*Tank(), Modifiers(), [&](auto& set, const auto& value) { set.Put(Key(), value); });
  _count = 1;
  return true;
}

bool ModifierSkillController::UnapplyModifiers() {
  if (!Tank() || _count < 1) return false;
  Log("Unapplying modifiers");
  // One removal takes off all stacks, since they are summed in a single entry.
  ForEachSet(*Tank(), Modifiers(), [&](auto& set, const auto&) { set.Remove(Key()); });
  _count = 0;
  return true;
}

bool ModifierSkillController::AccumulateModifiers() {
  // With a limit of 3, the counts 0, 1 and 2 get through and a fourth call returns false.
  if (!Tank() || _count >= Modifiers().MaxAccumulated()) return false;
  ForEachSet(*Tank(), Modifiers(), [&](auto& set, const auto& value) {
    set.Put(Key(), set.Contains(Key()) ? set.Get(Key()).Addition(value) : value);
  });
  ++_count;
  return true;
}
