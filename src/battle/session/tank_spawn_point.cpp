/*
 * Remembers in physics time when a place was last picked, and counts it as busy until
 * `kBusySeconds` have passed.
 */
#include "battle/session/tank_spawn_point.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankSpawnPoint);

SceneObject& TankSpawnPoint::Pick() {
  _pickTime = Time::PhysicsTime();
  return Object();
}

bool TankSpawnPoint::IsInUse() const {
  return _pickTime && Time::PhysicsTime() - *_pickTime < kBusySeconds;
}
