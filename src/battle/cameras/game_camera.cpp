/*
 * Layers the battle's effects over the orbit in each late frame: the base class places the camera,
 * the scope may replace that place, and shake and recoil shift the lens's view last. `ShotCamAnim`
 * merely restarts a timer, which the following late frames advance. Without a target, the frame
 * ends after the orbit.
 */
#include "battle/cameras/game_camera.h"

#include "data/gear/ammo_data.h"
#include "engine/graphics/camera.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

REGISTER_COMPONENT(GameCamera);

void GameCamera::Scope(int level) {
  _scopeLevel = level;
  // Level 1 sees 20 degrees, level 2 sees 10 and level 4 sees 5.
  Lens()->fieldOfView = level < 1 ? kFieldOfView : 20.f / level;
}

void GameCamera::ShotCamAnim(const Def<AmmoData>& ammo) {
  _timerShot = 0;
  _machineGunShot = ammo && ammo->WeaponType() == AccessoryWeapon::MachineGun;
}

void GameCamera::LetTargetGo() {
  if (!GetTarget()) return;
  if (!_lastPlace) _lastPlace = &Object().GetWorld().Create("CameraTarget");
  _lastPlace->SetPosition(GetTarget()->Position());
  SwitchTarget(_lastPlace.Get());
}

void GameCamera::OnLateFrame() {
  Orbitable::OnLateFrame();
  if (!GetTarget()) return;
  if (_scopeLevel >= 1) LookThroughScope();
  const Vector3 shake = _shake.ProcessShake();
  const Recoil recoil = _shotAnimation ? StepRecoil() : Recoil();
  ShiftView(*Lens(), shake + kForward * recoil.push, shake + kRight * recoil.pitch);
}

void GameCamera::LookThroughScope() {
  const Vector3 turret = GetTarget()->Position();
  Object().SetPosition({turret.x, _scopeLevel == 1 ? 1.2f : 1.8f, turret.z});
  // Dropping the vertical part of the direction keeps the scope's view level.
  Object().SetRotation(LookRotation(Object().Forward() * Vector3(1, 0, 1)));
}

GameCamera::Recoil GameCamera::StepRecoil() {
  if (!_timerShot) return {};
  // The curve gives the speed at the progress so far; at the default speed of 2, the recoil lasts
  // half a second.
  const float progress = *_timerShot += Time::DeltaTime() * _shotTimePass.Evaluate(*_timerShot);
  if (progress >= 1) return _timerShot.reset(), Recoil();
  if (_machineGunShot && !_zOffsetForMachineGun.Keys().empty())
    return {_zOffsetForMachineGun.Evaluate(progress), _xRotOffsetForMachineGun.Evaluate(progress)};
  return {_zOffset.Evaluate(progress), _xRotOffset.Evaluate(progress)};
}
