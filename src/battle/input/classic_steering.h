// The classic way of steering, in which the stick acts in the direction of the aim:
//   - With the stick straight ahead or back, the aim stays where it is and the hull comes round.
//   - With the stick to one side, hull and aim turn together. During a drag only the hull does.
// This only shapes the input. The movement step (`HullDemand`) is the same for every tank.
#pragma once

#include "core/fwd.h"
#include "engine/math/vectors.h"

struct ClassicSteering {
  // `aimFromHull` is in degrees, and positive when the aim is to the right of the hull.
  static ClassicSteering For(Vector2 stick, float aimFromHull, bool dragging);

  Vector2 direction{0};
  // Whether the aim stays where it is in the world while the hull turns.
  bool keepsAim = false;
};
