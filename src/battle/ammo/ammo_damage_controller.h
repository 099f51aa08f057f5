// Burning and electric shells hurt at intervals. Those of one kind on a tank don't add up: they
// queue at a component of the tank, and only the first is at work while the times of all run.
#pragma once

#include "battle/ammo/special_ammo_controller.h"

class DamagingAmmoController;

class AmmoDamageController : public Component {
 public:
  void Register(DamagingAmmoController& ammo) { _activeAmmo.emplace_back(&ammo); }
  void Unregister(const DamagingAmmoController& ammo);
  // Null when none is at work.
  DamagingAmmoController* ActiveAmmo() const;
  // False when there was none. The shells' objects run out their time, harmlessly.
  bool UnregisterAll();

 private:
  void OnPhysics() override;

  std::vector<Ref<DamagingAmmoController>> _activeAmmo;
  float _timer = 0;
};

class FlameDamageController final : public AmmoDamageController {};
class ElectroMagneticDamageController final : public AmmoDamageController {};
class ClanSkillKillDamageController final : public AmmoDamageController {};

class DamagingAmmoController : public SpecialAmmoController {
 public:
  virtual float DamageInterval() const { return _damageInterval; }
  virtual void ApplyDamage() = 0;
  void Finish() override;

 protected:
  void AttachTarget(TankController& target) override;
  virtual AmmoDamageController& DamageControllerOf(TankController& target) const = 0;
  // The share of the target's full energy, rounded up.
  int TickDamage() const;

  Ref<AmmoDamageController> _damageController;

 private:
  float _damageInterval = 1, _damageRatio = 0.05f;
  FIELDS_AND(SpecialAmmoController, _damageInterval, _damageRatio)
};

// For cleansing, where the tank has authority: they end the damage, and on all sides its look.
// False when there was nothing to remove.
bool RemoveFlames(TankController& tank);
bool RemoveElectroMagnetic(TankController& tank);
