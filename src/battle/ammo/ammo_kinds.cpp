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
// for the look. The kill usually reaches them together with the hit before it, so the server also
// tells them, by one more byte at the end of each later state.
class ClanSkillKillAmmoController final : public DamagingAmmoController {
  float DamageInterval() const override { return 0; }
  // The news of the kill reaches a client later than the end of the shell's object would.
  bool EndsWithTarget() const override { return false; }

  AmmoDamageController& DamageControllerOf(TankController& target) const override {
    return target.Object().GetOrAddComponent<ClanSkillKillDamageController>();
  }

  // Unlike other shells, this one cannot be parried.
  void AttachTarget(TankController& target) override {
    SpecialAmmoController::AttachTarget(target);
    _damageController = &DamageControllerOf(target);
    _damageController->Register(*this);
    if (!RunSimulation()) Log::Debug("触发终结弹");
  }
  void Finish() override {
    Log::Debug("ClanAmmoSKill_Finish");
    DamagingAmmoController::Finish();
  }

  void ApplyDamage() override {
    const auto left = static_cast<float>(_target->Energy() + _target->SecondEnergy);
    const auto all = static_cast<float>(_target->MaxEnergy() + _target->SecondMaxEnergy);
    if (left / all > _cutTheLine) return;
    _damageController->UnregisterAll();
    if (_target->IsDead()) return;
    Log::Debug("KillAmmo__currentEn:{},allEn;{},allMaxEn:{},en:{},maxEn:{},En:{}", left / all, left,
               all, _target->Energy(), _target->MaxEnergy(),
               static_cast<float>(_target->Energy()) / static_cast<float>(_target->MaxEnergy()));
    Log::Debug("KillAmmo_ApplyDamage");
    Execute();
    Log::Debug("KillAmmo_End:{}", Timer());
    if (!RunSimulation()) return;
    _target->InflictDamage(std::numeric_limits<int>::max(), *_owner, FlameDamageSource(), false,
                           false, /*isKill=*/true);
  }

  void Execute() {
    if (!std::exchange(_executed, true)) RaiseStart();
  }

  void Serialize(NetworkWriter& writer, bool initial) override {
    DamagingAmmoController::Serialize(writer, initial);
    if (_executed) writer(true);
  }
  void Deserialize(NetworkReader& reader, bool initial) override {
    DamagingAmmoController::Deserialize(reader, initial);
    if (reader.Remaining() > 0 && reader.Read<bool>() && _target) Execute();
  }

  bool _executed = false;
  float _cutTheLine = 0.1f;
  FIELDS_AND(DamagingAmmoController, _cutTheLine)
};

REGISTER_COMPONENT(FlameAmmoController);
REGISTER_COMPONENT(ElectroMagneticAmmoController);
REGISTER_COMPONENT(ClanSkillKillAmmoController);
