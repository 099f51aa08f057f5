/*
 * Handles the magazine, the choice of ammo and the rays that decide what a shot hits.
 * ApplyFireInput spends a shell, starts the reload, settles the ammo and announces the shot;
 * StepReload then has to run once per physics step to bring the shells back. ClientFiredShot
 * charges the ammo separately. Fire and FireByParry cast their rays and let ShotAt turn a hit into
 * a Shot, which names a target only if that is another, living tank.
 */
#include "battle/battle_host.h"
#include "battle/hud.h"
#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"
#include "battle/tank/tank_session.h"
#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "data/missions/new_mission_data.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace {

constexpr float kShotHeight = 1.2f, kShotRange = 1000;
// The server is the more lenient, so that it refuses no shot of a client whose inputs bunch up.
constexpr float kFireDelay = 0.75f, kServerFireDelay = 0.5f;
// The reload clock starts this far below zero. With a reload time of 8, the next shell takes 13
// after a shot that leaves shells in the magazine, 8 after one that empties it, and 9 for each
// further shell.
constexpr float kEarlyShotPenalty = -5, kFurtherShellPenalty = -1;

// Rays run at a fixed world height, whatever the height of the tank.
Vector3 AtShotHeight(Vector3 point) { return {point.x, kShotHeight, point.z}; }

// Null if the collider does not belong to a tank.
TankController* TankOf(const RaycastHit& hit) {
  return hit.collider->Object().GetComponentInParent<TankController>();
}

void SpendOwnAmmo(const AmmoData& ammo) {
  const auto& player = User::LocalProfile::Current();
  // The bounty war stock is tried first, and the inventory pays only if that stock did not. There
  // may be no profile.
  if (!TankSession::Current().SpendBountyWarStock(ammo.UniqueId()) && player)
    player->Inventory().TryRemove(player->Inventory().Find<AmmoItem>(ammo.UniqueId()), 1);
  BattleHost::Current().SpecialAmmoFired();
  BattleHost::Current().UpDateNewMissionProgress(NewMissionType::NEWUSEAMMO, 1);
}

}  // namespace

void TankController::FireButtonState(bool pressed) {
  // Letting go is passed on even while the tank is dead, or it would start its next life firing.
  _userInput.fire = pressed && IsAlive() && CanFire();
  if (_userInput.fire && IsOwnTank()) Hud().FireSoundEffect();
}

void TankController::ApplyFireInput(const UserInput& input) {
  // Inputs that are being replayed must not fire again.
  if (!input.fire || !CanFire() || _replaying) return;
  _lastShotTick = input.tick;
  _fireDelay = IsServer() ? kServerFireDelay : kFireDelay;
  // Must come before Reload, which does nothing while the magazine is full and checks whether it
  // is now empty.
  SetShells(_currentShells - 1);
  Reload(_currentShells > 0 ? kEarlyShotPenalty : 0);

  Ammo ammo = Catalogue::Current().ammo.Get(input.ammoId);
  // Falls back to standard ammo if the id is unknown, the ammo belongs to a sub-weapon, or the
  // player has none of it.
  if (!ammo || ammo->WeaponType() != AccessoryWeapon::Null || !_profile->HasAmmo(ammo))
    ammo = StandardAmmo();
  if (!IsServer()) FireEffectLocal(ammo);
  if (HasAuthority()) EventFired.Raise(*this, ammo);
  CheckAmmo(true);
}

// A state that is older than the last shot is ignored, or it would reload the gun that has just
// fired.
void TankController::TakeMagazines(const UserState& state) {
  if (!IsLocalPlayer() || state.tick >= _lastShotTick) {
    SetShells(state.shells);
    _reloadPercent = state.reload;
  }
  // The sub-weapon has its own tick, so one state can be accepted for one gun and ignored for the
  // other.
  if (!IsLocalPlayer() || state.tick >= _lastSubWeaponShotTick) {
    SetSubWeaponShells(state.subWeaponShells);
    _subWeaponReloadPercent = state.subWeaponReload;
  }
}

void TankController::Reload(float penalty) {
  if (_currentShells >= MaxShells()) return;
  const bool emptyMagazine = _currentShells == 0 && MaxShells() > 1;
  _reloading = true;
  _reloadPercent = 0;
  _currentReloadTime = penalty;
  // When a magazine of several shells is emptied, the local time starts a whole reload lower: -1 -
  // 8 = -9 for a reload time of 8. The clock that StepReload advances still starts at the penalty.
  _currentReloadLocalTime =
      emptyMagazine ? kFurtherShellPenalty - _currentAttributes.ReloadTime() : penalty;
}

void TankController::ResetReload() {
  _reloading = false;
  _currentReloadTime = _currentReloadLocalTime = _currentAttributes.ReloadTime();
}

void TankController::StepReload() {
  if (!_reloading) return;
  const float reloadTime = _currentAttributes.ReloadTime();
  _currentReloadTime += Clock::kPhysicsStep;
  if (_currentReloadTime >= reloadTime) {
    SetShells(_currentShells + 1);
    // Starting again sets the clock to the penalty, so time beyond the reload time is not carried
    // over.
    if (_currentShells < MaxShells())
      Reload(kFurtherShellPenalty);
    else
      ResetReload();
  }
  // Comes last so that it reads the restarted clock. After ResetReload the clock equals the reload
  // time, which gives 1.
  _reloadPercent = InverseLerp(0, reloadTime, _currentReloadTime);
}

TankController::Ammo TankController::StandardAmmo() { return Catalogue::Current().StandardAmmo(); }

TankController::Ammo TankController::SelectedAmmo() const {
  const Ammo selected = Catalogue::Current().ammo.Get(_userInput.ammoId);
  return selected ? selected : StandardAmmo();
}

void TankController::SelectAmmo(const Ammo& ammo) {
  if (!ammo) return;
  _userInput.ammoId = ammo->UniqueId();
  EventSelectedAmmo.Raise(ammo);
}

void TankController::CheckAmmo(bool userInputFire) {
  if (!_profile->HasAmmo(SelectedAmmo())) SelectAmmo(StandardAmmo());
  if (userInputFire && IsOwnTank())
    Hud().AmmosTip(SelectedAmmo(), _profile->GetAmmoAmount(SelectedAmmo()), true);
}

void TankController::ClientFiredShot(const Ammo& ammo) {
  // Nothing is charged or announced if the profile yields no ammo. The check at the end switches
  // to standard ammo once the last round is gone.
  if (const Ammo consumed = _profile->ConsumeAmmo(ammo)) {
    if (IsOwnTank()) SpendOwnAmmo(*consumed);
    EventConsumedAmmo.Raise(consumed);
  }
  CheckAmmo(false);
}

std::optional<RaycastHit> TankController::FireInDirection(Vector3 direction) {
  Physics& physics = Service<Physics>();
  const Vector3 origin = AtShotHeight(_turretPivot->Position());
  std::optional<RaycastHit> kept;
  if (InCloak) {
    physics.RaycastAll(origin, direction, kShotRange, FireIgnoreMask, _rayHits);
    // From cloak, shots pass through other cloaked tanks. The first remaining entry is taken, so
    // the order of _rayHits decides what is hit.
    const auto seen = std::ranges::find_if(_rayHits, [](const RaycastHit& hit) {
      const TankController* tank = TankOf(hit);
      return !tank || tank->TankVisual().VisualMode() != TankVisualMode::Cloak;
    });
    if (seen != _rayHits.end()) kept = *seen;
  } else {
    kept = physics.Raycast(origin, direction, kShotRange, FireIgnoreMask);
  }
  // Null tells the HUD that nothing was hit. The pointer refers to a local value, so it is good
  // only during this call.
  if (IsOwnTank()) Hud().UpdateRaycastHit(kept ? &*kept : nullptr);
  return kept;
}

bool TankController::FireHitsTank(Vector3 direction) {
  const auto hit = FireInDirection(direction);
  return hit && hit->collider->Object().layer == Layers::Tank;
}

Shot TankController::Fire() {
  const auto hit = FireInDirection(FireDirection());
  return hit ? ShotAt(*hit) : Shot();
}

Shot TankController::FireByParry(Vector3 position, Vector3 reciveDiretor) {
  Service<Physics>().RaycastAll(AtShotHeight(position), reciveDiretor, kShotRange, FireIgnoreMask,
                                _rayHits);
  for (const RaycastHit& hit : _rayHits) {
    // Scenery and dead tanks are passed over until a living tank is found. If that is this tank
    // itself, ShotAt returns the place without a target.
    if (const TankController* tank = TankOf(hit); tank && tank->IsAlive()) return ShotAt(hit);
  }
  return {};
}

Shot TankController::ShotAt(const RaycastHit& hit) const {
  TankController* target = TankOf(hit);
  // The null test must stay first, as the other two need a tank. The point and normal are kept in
  // either case, so that the impact can still be shown.
  if (!target || target == this || target->IsDead())
    return {.hitPosition = hit.point, .hitNormal = hit.normal};
  return {target, target->CalculateHitArea(hit.normal), hit.point, hit.normal};
}
