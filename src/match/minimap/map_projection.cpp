/*
 * Converts between map points and a view turned and zoomed about its centre.
 */
#include "match/minimap/map_projection.h"

namespace {

// Turns the point counter-clockwise.
Vector2 Turned(Vector2 point, float degrees) {
  const float sin = std::sin(glm::radians(degrees)), cos = std::cos(glm::radians(degrees));
  return {point.x * cos - point.y * sin, point.x * sin + point.y * cos};
}

}  // namespace

Vector2 MapProjection::Pin(Vector3 world, float inset) const {
  Vector2 away = ToMap(world) - player;
  const float limit = std::max(radius - inset, 0.f);
  // With radius 100 and inset 20, a mark 160 away is halved to 80. The limit is never negative, so
  // distance 0 is not divided by.
  if (const float distance = glm::length(away); distance > limit) away *= limit / distance;
  return Turned(player + away - centre, yaw) * zoom;
}

Vector2 MapProjection::PointAt(Vector2 view) const { return centre + Turned(view / zoom, -yaw); }
