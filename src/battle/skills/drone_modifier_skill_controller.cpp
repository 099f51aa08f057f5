/*
 * Puts a drone skill's modifiers on the tank under the skill's key and takes them off again, with
 * labels in the HUD to match. `_count` records whether they are on, so repeated calls change
 * nothing. Derived skills either apply the definition's modifiers directly or pass others to
 * `Choose`, and then call `ShowLabels`.
 */
#include "battle/skills/drone_modifier_skill_controller.h"

#include "battle/hud.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "data/tanks/ui_attributes.h"

const ModifierData& DroneModifierSkillController::Modifiers() const {
  return _modifiers ? *_modifiers : Data()->Modifiers();
}

bool DroneModifierSkillController::ApplyModifiers() {
  if (!Tank() || _count != 0) return false;
  Log("Applying modifiers");
  Tank()->PowerUpTimeModifier.Put(Key(), Modifiers().PowerUpTime());
  Tank()->DroneSkillAttributeModifiers.Put(Key(), Modifiers().Attributes());
  _count = 1;
  return true;
}

bool DroneModifierSkillController::UnapplyModifiers() {
  if (!Tank() || _count < 1) return false;
  Log("Unapplying modifiers");
  Tank()->PowerUpTimeModifier.Remove(Key());
  Tank()->DroneSkillAttributeModifiers.Remove(Key());
  _count = 0;
  return true;
}

void DroneModifierSkillController::OnDisposed() {
  UnapplyModifiers();
  ClearInfo();
}

void DroneModifierSkillController::Choose(const ModifierData* modifiers) {
  // The old modifiers must go first, because `ApplyModifiers` does nothing while `_count` is 1.
  UnapplyModifiers();
  _modifiers = modifiers;
  // Without this check, null would apply the definition's modifiers, to which `Modifiers` falls
  // back.
  if (modifiers) ApplyModifiers();
}

void DroneModifierSkillController::SetUISkillInfo(UIAttrType type, float percentage) const {
  if (BattleHud* hud = OwnHud()) hud->SetDroneSkillInfo(type, percentage);
}

void DroneModifierSkillController::ResetUISkillInfo(UIAttrType type) const {
  if (BattleHud* hud = OwnHud()) hud->ResetDroneSkillInfo(type);
}

void DroneModifierSkillController::ClearInfo() const { SetUISkillInfo(UIAttrType::no, 0); }

void DroneModifierSkillController::ShowLabels(int most) const {
  ClearInfo();
  if (!_modifiers) return;
  const TankAttributesChange& change = _modifiers->Attributes();
  // The order sets which labels win. Movement counts only if both force and turning force are
  // raised, and shows the latter's scale.
  const std::pair<UIAttrType, float> labels[] = {
      {UIAttrType::Movement, change.Force().Scale() > 1 ? change.TurnForce().Scale() : 1},
      {UIAttrType::Attack, change.BaseDamage().Scale()},
      {UIAttrType::FireSpeed, change.RoundsPerMinute().Scale()},
      {UIAttrType::Armor, change.TotalEnergy().Scale()}};
  for (const auto& [type, scale] : labels) {
    // Only raised attributes use up `most`: with 1 allowed, attack at 1.2 and armor at 1.1, attack
    // alone is shown.
    if (scale > 1 && most-- > 0) SetUISkillInfo(type, scale);
  }
}
