#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// What is seen of a drone's shot. A skill may put its own into the drone.
class DroneBulletBase : public Component {
 public:
  virtual void StartBullet(Vector3 start, Vector3 destination, float totalTime) = 0;
};
