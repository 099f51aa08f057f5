#include "core/utils/particle_fx.h"

#include "engine/graphics/particle_system.h"

namespace Utils {

SceneObject* ParticleFX::Template() const { return _particleFX ? &_particleFX->Object() : nullptr; }

SceneObject* ParticleFX::showEffect(Framework::ISceneObjectManager& manager, Vector3 target) {
  if (!Template() || Time::Now() < _time + _repeatMinTime) return nullptr;
  SceneObject& copy =
      manager.Instantiate(*Template(), target + _particleOffset, Euler(_particleRotation));
  // A template that is a part of its owner is kept switched off.
  copy.SetActive(true);
  manager.Destroy(&copy, _timeToDestroy);
  _time = Time::Now();
  return &copy;
}

}  // namespace Utils
