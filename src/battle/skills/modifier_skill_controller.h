#pragma once

#include "battle/powerups/skill_controller_base.h"

struct ModifierData;

// A skill that adds its definition's modifiers to the tank's, under the skill's key, and removes
// them when it is disposed. Each operation returns whether it has changed anything.
class ModifierSkillController : public SkillControllerBase {
 public:
  const ModifierData& Modifiers() const;

  // Does nothing if the modifiers are applied already.
  bool ApplyModifiers();
  bool UnapplyModifiers();
  // Adds one more stack, up to the definition's limit.
  bool AccumulateModifiers();
  void UpdateModifiers(bool active) { active ? ApplyModifiers() : UnapplyModifiers(); }

 protected:
  void OnDisposed() override { UnapplyModifiers(); }

  int _count = 0;
};
