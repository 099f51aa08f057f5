// Burning and electric shells hurt at intervals. The effects of several shells of one kind on a
// tank don't add up: a component of the tank queues them, and only the first one does damage, while
// the clocks of all are running.
#pragma once

#include "battle/ammo/special_ammo_controller.h"

class DamagingAmmoController;

class AmmoDamageController : public Component {
 public:
  void Register(DamagingAmmoController& ammo) { _activeAmmo.emplace_back(&ammo); }
  void Unregister(const DamagingAmmoController& ammo);
  // Null when no effect is doing damage.
  DamagingAmmoController* ActiveAmmo() const;
  // False when there was no effect. The shells' objects stay until their time is over, but do
  // nothing.
  bool UnregisterAll();

 private:
  void OnPhysics() override;

  std::vector<Ref<DamagingAmmoController>> _activeAmmo;
  Ref<DamagingAmmoController> _lastAmmo;
  float _timer = 0;  // Since the last damage, or since this effect took over.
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
  // The damage of one interval: a share of the target's full energy, rounded up.
  int TickDamage() const;

  Ref<AmmoDamageController> _damageController;

 private:
  float _damageInterval = 1, _damageRatio = 0.05f;
  FIELDS_AND(SpecialAmmoController, _damageInterval, _damageRatio)
};

// Used by skills that cleanse a tank. Where the tank has authority, this ends the damage; on every
// side it removes the flames. False when there was nothing to remove.
bool RemoveFlames(TankController& tank);
bool RemoveElectroMagnetic(TankController& tank);
