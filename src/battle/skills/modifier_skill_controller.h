#pragma once

#include "battle/powerups/skill_controller_base.h"

struct ModifierData;

// A skill that writes its definition's modifiers into the tank's, under its key. Disposing takes
// them out. Each operation answers whether it changed anything.
class ModifierSkillController : public SkillControllerBase {
 public:
  const ModifierData& Modifiers() const;

  // Refuses while anything is held.
  bool ApplyModifiers();
  bool UnapplyModifiers();
  // One more stack, up to the definition's limit.
  bool AccumulateModifiers();
  void UpdateModifiers(bool active) { active ? ApplyModifiers() : UnapplyModifiers(); }

 protected:
  void OnDisposed() override { UnapplyModifiers(); }

  int _count = 0;
};
