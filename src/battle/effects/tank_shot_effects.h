// The two ends of a shot. Each is made once for a tank, and then only moved and played again.
#pragma once

#include "core/fwd.h"
#include "engine/graphics/particle_system.h"

// The flash at the muzzle, and the tracer. It stands below the turret, as the muzzle does.
class TankShootEffect final : public Component {
 public:
  bool IsStopped() const { return !_particles->IsAlive(); }
  void SetUp(const SceneObject& firePivot);
  // Moves it to `pos` and turns it towards the point `dir`, both at its present height.
  void SetUp(Vector3 pos, Vector3 dir);
  // The tracer ends at `position`.
  void Play(Vector3 position, Vector3 direction);
  // Without the flash, which would blind a player who looks through the scope.
  void PlayTracer(Vector3 position);

 private:
  Ref<ParticleSystem> _particles, _trail;
  Curve _trailLifetimeCurve;  // Over the length of the shot.
  FIELDS(_particles, _trail, _trailLifetimeCurve)
};

class TankHitEffect final : public Component {
 public:
  void Play(Vector3 position, Vector3 direction);

 private:
  Ref<ParticleSystem> _particles;
  FIELDS(_particles)
};

// Spins parts of a model for a while, as the barrels of a sub-weapon.
class TankRotateEffect final : public Component {
 public:
  struct RotateGo {
    Ref<SceneObject> go;
    Vector3 rotate{0};  // Degrees a second, about its own axes.
    float time = 0, timer = 0;
    FIELDS(go, rotate, time)
  };

  void play();

 private:
  void OnFrame() override;

  std::vector<RotateGo> rotateGos;
  FIELDS(rotateGos)
};
