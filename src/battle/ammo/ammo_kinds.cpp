// The kinds of special ammunition that hurt. Only templates name them.
#include "battle/ammo/ammo_damage_controller.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"

template <class Damage, FlameDamageSource::DamageType kType>
class TickingAmmoController : public DamagingAmmoController {
  AmmoDamageController& DamageControllerOf(TankController& target) const override {
    return target.Object().GetOrAddComponent<Damage>();
  }
  void ApplyDamage() override {
    if (_target->IsAlive()) _target->InflictDamage(TickDamage(), *_owner, FlameDamageSource(kType));
  }
};

class FlameAmmoController final
    : public TickingAmmoController<FlameDamageController, FlameDamageSource::DamageType::Flame> {};

class ElectroMagneticAmmoController final
    : public TickingAmmoController<ElectroMagneticDamageController,
                                   FlameDamageSource::DamageType::Electric> {};

// Kills its target outright once that has little energy left. Clients make the same test, but only
// for the look.
class ClanSkillKillAmmoController final : public DamagingAmmoController {
  float DamageInterval() const override { return 0; }
  // A client learns of the kill later than it would of the shell's end.
  bool EndsWithTarget() const override { return false; }

  AmmoDamageController& DamageControllerOf(TankController& target) const override {
    return target.Object().GetOrAddComponent<ClanSkillKillDamageController>();
  }

  // No parry stops it.
  void AttachTarget(TankController& target) override {
    SpecialAmmoController::AttachTarget(target);
    _damageController = &DamageControllerOf(target);
    _damageController->Register(*this);
  }

  void ApplyDamage() override {
    const auto left = static_cast<float>(_target->Energy() + _target->SecondEnergy);
    const auto all = static_cast<float>(_target->MaxEnergy() + _target->SecondMaxEnergy);
    if (left / all > _cutTheLine) return;
    _damageController->UnregisterAll();
    if (RunSimulation() && _target->IsDead()) return;
    RaiseStart();
    if (!RunSimulation()) return;
    _target->InflictDamage(std::numeric_limits<int>::max(), *_owner, FlameDamageSource(), false,
                           false, /*isKill=*/true);
  }

  float _cutTheLine = 0.1f;
  FIELDS_AND(DamagingAmmoController, _cutTheLine)
};

REGISTER_COMPONENT(FlameAmmoController);
REGISTER_COMPONENT(ElectroMagneticAmmoController);
REGISTER_COMPONENT(ClanSkillKillAmmoController);
