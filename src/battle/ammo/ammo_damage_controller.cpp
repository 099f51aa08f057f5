/*
 * Lets ammo that is attached to a tank hurt it at intervals, one piece at a time. Attached ammo
 * registers with the target's damage controller, whose physics step picks the first active piece,
 * counts the time and applies the damage; finishing takes the piece out again. The removing
 * functions empty such a controller, stop the burning look and send a message about it.
 */
#include "battle/ammo/ammo_damage_controller.h"

#include "battle/ammo/ammo_effect_controller.h"
#include "battle/records/message_ids.h"
#include "battle/records/messages.h"
#include "battle/tank/tank_controller.h"
#include "engine/netplay/network_manager.h"

namespace {

template <class Damage, class Look>
bool Remove(TankController& tank, int16_t messageId) {
  auto* damage = tank.GetComponent<Damage>();
  // UnregisterAll empties the list even when it answers false, so inactive ammo is dropped without
  // a message.
  if (!damage || !damage->UnregisterAll()) return false;
  StopBurningOn<Look>(tank.Object());
  if (NetworkManager* network = NetworkManager::Find())
    network->SendToAll(messageId, TankNetwork::UserMessage{tank.UserId()});
  return true;
}

}  // namespace

void AmmoDamageController::Unregister(const DamagingAmmoController& ammo) {
  // Handles whose ammo no longer exists are swept out along with the given one.
  std::erase_if(_activeAmmo, [&](const auto& held) { return !held || held.Get() == &ammo; });
}

DamagingAmmoController* AmmoDamageController::ActiveAmmo() const {
  for (const auto& ammo : _activeAmmo) {
    if (ammo && ammo->ActiveInHierarchy()) return ammo.Get();
  }
  return nullptr;
}

bool AmmoDamageController::UnregisterAll() {
  // Has to be asked before the list is cleared, as afterwards there is no active ammo to find.
  const bool any = ActiveAmmo() != nullptr;
  _activeAmmo.clear();
  return any;
}

void AmmoDamageController::OnPhysics() {
  DamagingAmmoController* ammo = ActiveAmmo();
  // Another piece of ammo starts counting from zero, so it does not inherit the time of the one
  // before.
  if (!ammo || _lastAmmo != ammo) {
    _lastAmmo = ammo;
    _timer = 0;
  }
  // With a step of 0.25 and an interval of 1, say, the fourth step does the damage. Time beyond
  // the interval is dropped, not carried over.
  if (!ammo || (_timer += Clock::kPhysicsStep) < ammo->DamageInterval()) return;
  _timer = 0;
  // If the owner is gone, the interval passes without damage.
  if (ammo->Owner()) ammo->ApplyDamage();
}

void DamagingAmmoController::AttachTarget(TankController& target) {
  SpecialAmmoController::AttachTarget(target);
  if (RunSimulation()) {
    // A parry ends the ammo before it is registered and before its start is raised.
    if (_owner && _owner->IsDragonLuParry) return Finish();
    _damageController = &DamageControllerOf(target);
    _damageController->Register(*this);
  }
  RaiseStart();
}

void DamagingAmmoController::Finish() {
  if (_damageController) _damageController->Unregister(*this);
  SpecialAmmoController::Finish();
}

int DamagingAmmoController::TickDamage() const {
  // Rounded up, so a small positive share still costs at least 1: a ratio of 0.015 of 110 energy
  // is 1.65 and gives 2.
  return CeilToInt(_damageRatio * static_cast<float>(_target->MaxEnergy()));
}

bool RemoveFlames(TankController& tank) {
  return Remove<FlameDamageController, FlameController>(tank,
                                                        TankNetworkEvents::ServerRemoveFlames);
}

bool RemoveElectroMagnetic(TankController& tank) {
  return Remove<ElectroMagneticDamageController, ElectroMagneticController>(
      tank, TankNetworkEvents::ServerRemoveElectroMagnetic);
}
