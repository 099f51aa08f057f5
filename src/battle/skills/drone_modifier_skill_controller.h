#pragma once

#include "battle/powerups/skill_controller_base.h"

enum class UIAttrType;
struct ModifierData;

// A drone's skill that strengthens the tank while a condition holds, and says so beside the
// skill's icon. Disposing takes back both.
class DroneModifierSkillController : public SkillControllerBase {
 public:
  // The definition's modifiers, unless the skill has chosen others.
  const ModifierData& Modifiers() const;

  // Each returns whether it has changed anything.
  bool ApplyModifiers();
  bool UnapplyModifiers();

 protected:
  void OnDisposed() override;

  // Uses these modifiers in place of the present ones; null for none. They must belong to the
  // definition, which outlives the skill.
  void Choose(const ModifierData* modifiers);

  // Labels in the HUD beside the skill's icon. They are shown only for the player's own tank.
  void SetUISkillInfo(UIAttrType type, float percentage) const;
  void ResetUISkillInfo(UIAttrType type) const;
  void ClearInfo() const;
  // Replaces all labels by those of the first attributes that the chosen modifiers raise, `most` at
  // the most.
  void ShowLabels(int most = 1) const;

 private:
  const ModifierData* _modifiers = nullptr;
  int _count = 0;
};
