#pragma once

#include "battle/cameras/orbitable.h"
#include "battle/cameras/shake_cam.h"
#include "core/definitions/def.h"
#include "data/fwd.h"

// The battle's orbit around a turret, with the scope, the shake of a hit and the recoil of a shot.
// It stands on the main camera's object. Shake and recoil move only the picture.
class GameCamera final : public Orbitable {
 public:
  static constexpr float kFieldOfView = 60;

  // From level 1 up, the player looks through the scope; each level magnifies more.
  void Scope(int level);
  // `density` jolts, `intensity` seconds apart; each has half the `force` of the one before.
  void Shake(float intensity, float force, float density, bool loop) {
    _shake.Shake(intensity, force, density, loop);
  }
  void StopShake() { _shake.StopShake(); }
  void ShotCamAnim(const Def<AmmoData>& ammo);
  // Forgets the target, but goes on orbiting the place where it was.
  void LetTargetGo();

 private:
  struct Recoil {
    float push = 0, pitch = 0;
  };

  void OnLateFrame() override;
  void LookThroughScope();
  Recoil StepRecoil();

  ShakeCam _shake{0.5f};
  Ref<SceneObject> _lastPlace;
  int _scopeLevel = 0;
  std::optional<float> _timerShot;
  bool _machineGunShot = false;

  bool _shotAnimation = true;
  // Curves over the recoil's progress from 0 to 1. The last member is the speed of that progress.
  Curve _zOffset, _zOffsetForMachineGun, _xRotOffset, _xRotOffsetForMachineGun;
  Curve _shotTimePass{{0, 2}};
  FIELDS_AND(Orbitable, _shotAnimation, _zOffset, _zOffsetForMachineGun, _xRotOffset,
             _xRotOffsetForMachineGun, _shotTimePass)
};
