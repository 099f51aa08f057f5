#pragma once

#include "battle/layers.h"
#include "battle/tank/hit.h"
#include "engine/physics/physics.h"

namespace engine {
class ParticleSystem;
}

// For a turret below a tank's controller: it keeps a point where it aims, and can try a shot that
// harms nobody.
class Turret final : public Component {
 public:
  static constexpr int FireIgnoreMask = ~Layers::Mask(Layers::IgnoreRaycast, Layers::UI);

  SceneObject& Aim() const { return *_aim; }
  void FireEffect();
  std::optional<RaycastHit> FireInDirection(Vector3 direction) const;
  // Its own tank and dead ones are no target.
  Shot Fire();

 private:
  void OnCreated() override;
  void OnFrame() override;

  Ref<ParticleSystem> _turretEffect;
  Ref<SceneObject> _aim;
  Ref<TankController> _controler;
  FIELDS(_turretEffect)
};
