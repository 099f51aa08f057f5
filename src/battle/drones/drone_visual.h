#pragma once

#include "core/fwd.h"
#include "engine/base/pending.h"
#include "engine/world/component.h"

// The picture of a tank's battle drone.
class DroneVisual : public Component {
 public:
  void ApplyCloak(bool isEnemy) { Pending("drones"); }
  void RemoveCloak() { Pending("drones"); }
};
