#pragma once

#include "battle/layers.h"
#include "battle/tank/hit.h"
#include "engine/physics/physics.h"

namespace engine {
class ParticleSystem;
}

// For a turret below a tank's controller. It keeps an object at the point where it aims, and can
// cast the ray of a shot without doing damage.
class Turret final : public Component {
 public:
  static constexpr int FireIgnoreMask = ~Layers::Mask(Layers::IgnoreRaycast, Layers::UI);

  SceneObject& Aim() const { return *_aim; }
  void FireEffect();
  std::optional<RaycastHit> FireInDirection(Vector3 direction) const;
  // The shot ignores the turret's own tank and dead tanks.
  Shot Fire();

 private:
  void OnCreated() override;
  void OnFrame() override;

  Ref<ParticleSystem> _turretEffect;
  Ref<SceneObject> _aim;
  Ref<TankController> _controler;
  FIELDS(_turretEffect)
};
