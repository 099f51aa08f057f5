// Effects that do more than play and stop. Only templates name these classes.
#include "battle/effects/shield_animator_controller.h"
#include "battle/effects/shield_tank_controller.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/skills/skill_effect_controller.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/graphics/particle_system.h"
#include "engine/world/component_class.h"

// Also shows a shield's bubble around the tank.
class ShieldEffectController : public SkillEffectController {
  void Show() override {
    SkillEffectController::Show();
    if (!_shield) _shield = &ShieldTankController::CreateUnder(Object());
    _shield->Setup(*_tank);
    if (_color && _shield->Shield()) _shield->Shield()->SetColor(*_color);
    _shield->Open();
    _open = true;
  }
  void Hide() override {
    SkillEffectController::Hide();
    if (std::exchange(_open, false) && _shield) _shield->Close();
  }

  Ref<ShieldTankController> _shield;
  bool _open = false;
};

// Lasts as long as the protection after a rescue.
class LifeSavingEffectController final : public ShieldEffectController {
 public:
  void OnActivate() {
    _seconds = std::max(1.f, Skill()->Data()->LifeSaving().Time());
    Play();
  }
};

// The more stacks the skill has, the longer its particles live. At the end they run out fast.
class HitBonusEffectController final : public SkillEffectController {
 public:
  void OnActivated() {
    ++_stacks;
    SetSpeed(1);
    Play();
  }
  void OnDeactivated() {
    _stacks = 0;
    SetSpeed(kSpeedAtEnd);
    Stop();
  }

 private:
  static constexpr float kSpeedAtEnd = 5;

  void Show() override {
    SkillEffectController::Show();
    if (!_instance) return;
    for (ParticleSystem* particles : _instance->GetComponentsInChildren<ParticleSystem>())
      particles->startLifetime = _lifetimePerStack * static_cast<float>(_stacks);
  }

  int _stacks = 0;
  float _lifetimePerStack = 1;
  FIELDS_AND(SkillEffectController, _lifetimePerStack)
};

// Covers the view of the tank's own player, even through the scope and under a cloak.
class BlindingEffectController final : public SkillEffectController {
  bool CoversView() const override { return true; }
  bool IsHidden() const override { return _tank->IsDead(); }
};

REGISTER_COMPONENT(ShieldEffectController);
REGISTER_COMPONENT(LifeSavingEffectController)
    .Operation("OnActivate", &LifeSavingEffectController::OnActivate);
REGISTER_COMPONENT(HitBonusEffectController)
    .Operation("OnActivated", &HitBonusEffectController::OnActivated)
    .Operation("OnDeactivated", &HitBonusEffectController::OnDeactivated);
REGISTER_COMPONENT(BlindingEffectController);
