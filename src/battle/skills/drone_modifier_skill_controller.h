#pragma once

#include "battle/powerups/skill_controller_base.h"

enum class UIAttrType;
struct ModifierData;

// A drone's skill that strengthens the tank while a condition holds, and says so beside the
// skill's icon. Disposing takes back both.
class DroneModifierSkillController : public SkillControllerBase {
 public:
  // The definition's, until the skill has chosen others.
  const ModifierData& Modifiers() const;

  // Each answers whether it changed anything.
  bool ApplyModifiers();
  bool UnapplyModifiers();

 protected:
  void OnDisposed() override;

  // Holds these in place of those before; null for none. They belong to the definition.
  void Choose(const ModifierData* modifiers);

  // The labels reach the HUD for the own tank alone.
  void SetUISkillInfo(UIAttrType type, float percentage) const;
  void ResetUISkillInfo(UIAttrType type) const;
  void ClearInfo() const;
  // For the first attributes that the chosen modifiers raise, in place of all labels before.
  void ShowLabels(int most = 1) const;

 private:
  const ModifierData* _modifiers = nullptr;
  int _count = 0;
};
