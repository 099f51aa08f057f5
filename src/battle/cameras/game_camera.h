#pragma once

#include "data/tanks/tank_data.h"
#include "engine/base/pending.h"
#include "engine/world/component.h"

// Orbits the player's turret; it stands on the main camera's object.
class GameCamera : public Component {
 public:
  void SetLimits(const TankCamDistance& limits) { _limits = limits; }
  float LowestPitch() const { return _limits.MinYDistance(); }

  void SetTarget(SceneObject* target) { Pending("the battle camera"); }
  void SetRotation(float yaw, float pitch) { Pending("the battle camera"); }
  void InstantRotation(float yaw, float pitch) { Pending("the battle camera"); }
  void EnableOrbit() { SetEnabled(true); }
  void DisableOrbit() { SetEnabled(false); }

  void Scope(int level) { Pending("the battle camera"); }
  void Shake(float intensity, float force, int density, bool loop) { Pending("the battle camera"); }
  void ShotCamAnim(const Def<AmmoData>& ammo) { Pending("the battle camera"); }

 private:
  TankCamDistance _limits;
};
