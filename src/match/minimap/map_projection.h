#pragma once

#include "core/fwd.h"
#include "engine/math/vectors.h"

// Converts places on the battlefield to points on a map. Map points are measured from the world's
// origin, with north up.
struct MapProjection {
  Vector2 factor{1};  // Map units per metre.
  // Icons keep within `radius` of the player.
  Vector2 player{0};
  float radius = 0;
  // The map point in the middle of the view, and how the view is scaled and turned about it.
  Vector2 centre{0};
  float zoom = 1, yaw = 0;

  Vector2 ToMap(Vector3 world) const { return Vector2(world.x, world.z) * factor; }
  Vector3 ToWorld(Vector2 map) const { return {map.x / factor.x, 0, map.y / factor.y}; }
  bool Reaches(Vector3 world) const { return glm::distance(ToMap(world), player) < radius; }
  // The place of an icon in the view. If it is too far away, it is placed at the rim, `inset`
  // further inside.
  Vector2 Pin(Vector3 world, float inset = 0) const;
  // The map point at this place of the view.
  Vector2 PointAt(Vector2 view) const;
};
