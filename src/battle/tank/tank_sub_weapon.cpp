/*
 * Runs the tank's second weapon: its trigger, shells, reload and choice of ammunition. A press is
 * stored in _userInput, and ApplySubWeaponInput later turns it into a shot. Each shot goes through
 * SubWeaponReload, which sets the delay to the next shot or, after the last shell, starts a full
 * reload that StepSubWeaponReload ends. CanFireBySubWeapon is asked both at the press and at the
 * shot, since the state may change in between.
 */
#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"
#include "battle/tank/tank_session.h"
#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "data/tanks/tank_item.h"

AccessoryWeapon TankController::WeaponType() const {
  return _tank ? _tank->Data()->AccessoryWeaponType() : AccessoryWeapon::Null;
}

void TankController::SetSubWeaponShells(int shells) {
  _currentSubWeaponShells = Clamp(shells, 0, MaxSubWeaponShells());
}

// The delay has to come down to exactly zero; any other value, even a negative one, blocks the
// weapon.
bool TankController::CanFireBySubWeapon() const {
  return _subWeaponUnlocked && _currentSubWeaponShells > 0 && _subWeaponFireDelay == 0 &&
         WeaponType() != AccessoryWeapon::Null;
}

void TankController::SubWeaponFireButtonState(bool pressed) {
  if (IsAlive()) _userInput.subWeaponFire = pressed && CanFireBySubWeapon();
}

void TankController::SubWeaponReloadButtonState() {
  if (IsAlive() && !_subWeaponReloading && _currentSubWeaponShells < MaxSubWeaponShells())
    TankSession::Current().SendServerSubWeaponReload();
}

void TankController::ApplySubWeaponInput(const UserInput& input) {
  if (!input.subWeaponFire || !CanFireBySubWeapon() || _replaying) return;
  // The server's delay is short, yet a trigger that is held fires as slowly as on the client.
  const float sinceShot = (input.tick - _lastSubWeaponShotTick + 0.1f) * Clock::kPhysicsStep;
  // The added 0.1 absorbs rounding: with shots at ticks 100 and 103, 3.1 steps are compared, so an
  // interval of exactly three steps passes. A last tick of 0 means no shot yet.
  if (IsServer() && _lastSubWeaponShotTick > 0 && sinceShot < _weaponAttributes.AttackInterval())
    return;
  _lastSubWeaponShotTick = input.tick;
  SubWeaponReload(_currentSubWeaponShells - 1);
  const Ammo ammo = SelectedSubWeaponAmmo();
  if (!ammo) return;
  if (!IsServer()) SubWeaponFireEffectLocal(ammo);
  if (HasAuthority()) EventSubWeaponFired.Raise(*this, ammo);
}

void TankController::SubWeaponReload(int shells) {
  SetSubWeaponShells(shells);
  _subWeaponReloading = _currentSubWeaponShells < 1;
  // As with the main gun, the server refuses no shot of a client whose inputs bunch up.
  const float leniency = IsServer() && !_isBot ? 0.5f : 1;
  // Only the pause between shots is halved: an interval of 2 s becomes 1 s on the server for a
  // human player, while a full reload keeps its length.
  _subWeaponFireDelay = _subWeaponReloading ? _weaponAttributes.BulletReplacementTime()
                                            : _weaponAttributes.AttackInterval() * leniency;
  if (_subWeaponReloading) _subWeaponReloadPercent = 1;
}

void TankController::ResetSubWeaponReload() {
  _subWeaponReloading = false;
  SetSubWeaponShells(MaxSubWeaponShells());
}

void TankController::StepSubWeaponReload() {
  if (!_subWeaponReloading) return;
  if (_subWeaponFireDelay == 0) ResetSubWeaponReload();
  // The share still to wait, falling from 1 to 0: with 2 s left of 8 s it is 0.25.
  _subWeaponReloadPercent =
      InverseLerp(0, _weaponAttributes.BulletReplacementTime(), _subWeaponFireDelay);
}

TankController::Ammo TankController::StandardSubWeaponAmmo() const {
  const AccessoryWeapon weapon = WeaponType();
  if (weapon == AccessoryWeapon::Null) return nullptr;
  for (const Ammo& ammo : Catalogue::Current().ammo) {
    if (ammo->SubWeaponStandard() && ammo->WeaponType() == weapon) return ammo;
  }
  return nullptr;
}

// The selected ammunition, or the standard one if that has run out.
TankController::Ammo TankController::SelectedSubWeaponAmmo() const {
  const Ammo selected = Catalogue::Current().ammo.Get(_subWeaponAmmoId);
  return FitsSubWeapon(selected) ? selected : StandardSubWeaponAmmo();
}

// The test for Null matters because a tank without a second weapon would otherwise match
// ammunition that has no weapon type. Standard ammunition needs no stock.
bool TankController::FitsSubWeapon(const Ammo& ammo) const {
  return ammo && ammo->WeaponType() != AccessoryWeapon::Null &&
         ammo->WeaponType() == WeaponType() &&
         (ammo->SubWeaponStandard() || _profile->HasAmmo(ammo));
}

void TankController::SelectSubWeaponAmmo(const Ammo& ammo, bool reload) {
  if (!ammo || (IsServer() && !FitsSubWeapon(ammo))) return;
  _subWeaponAmmoId = ammo->UniqueId();
  if (!IsServer()) EventSelectedSubWeaponAmmo.Raise(ammo);
  if (!reload) return;
  // Changing ammunition costs the loaded shells and a full reload, but does not restart a reload
  // already running.
  if (!HasAuthority())
    TankSession::Current().SendServerSubWeaponAmmoChange(ammo);
  else if (!_subWeaponReloading)
    SubWeaponReload(0);
}

void TankController::InitNormalSubWeaponAmmo() {
  Ammo best = StandardSubWeaponAmmo();
  int most = 0;
  for (const auto& [ammo, amount] : _profile->Profile().Ammo()) {
    // Starting from 0 rules out empty stocks, and a tie keeps the earlier entry: of 5, 9 and 9,
    // the first 9 wins.
    if (amount <= most || !FitsSubWeapon(ammo)) continue;
    best = ammo;
    most = amount;
  }
  SelectSubWeaponAmmo(best, false);
}
