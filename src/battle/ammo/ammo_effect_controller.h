#pragma once

#include "battle/skills/skill_effect_controller.h"

// The look of a special shell. At the shell's start event it moves from the shell's object to the
// target, so that it can fade when the shell is gone; then it destroys itself.
class AmmoEffectController : public SkillEffectController {
 public:
  virtual void StartBurning(TankController& target, float duration);
  virtual void StopBurning() { Stop(); }

 protected:
  void OnCreated() override;
  void OnLateFrame() override;
  // Only while the tank's own player looks through his scope, which the effect would fill. A cloak
  // does not hide it.
  bool IsHidden() const override;
};

class FlameController final : public AmmoEffectController {};
class ElectroMagneticController final : public AmmoEffectController {};

// Its particles rise from the body of the tank.
class ClanSkillKillController final : public AmmoEffectController {
 public:
  void StartBurning(TankController& target, float duration) override;
  void StopBurning() override;

 private:
  void Show() override;
  void OnDestroyed() override;
};

template <std::derived_from<AmmoEffectController> Look>
void StopBurningOn(const SceneObject& tank) {
  tank.Walk(Search::IncludeInactive, [](const SceneObject& part) {
    if (Look* look = part.GetComponent<Look>()) look->StopBurning();
    return true;
  });
}
