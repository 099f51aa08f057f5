#pragma once

#include "core/pools/scene_object_manager.h"

namespace engine {
class ParticleSystem;
}

namespace Utils {

// An effect that can be shown again only after a pause.
class ParticleFX {
 public:
  // Null while there is none.
  SceneObject* Template() const;
  // A copy that the manager takes back by itself; null during the pause, and without a template.
  SceneObject* showEffect(Framework::ISceneObjectManager& manager, Vector3 target);

 private:
  engine::Template<ParticleSystem> _particleFX;
  Vector3 _particleOffset{0}, _particleRotation{0};
  float _repeatMinTime = 0, _timeToDestroy = 0;
  GameTime _time;
  FIELDS(_particleFX, _particleOffset, _particleRotation, _repeatMinTime, _timeToDestroy)
};

}  // namespace Utils
