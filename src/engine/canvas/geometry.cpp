/*
 * Reads and writes paddings, and carries rectangles and points through transforms. A padding may
 * be read in three forms but is written as an array of four.
 */
#include "engine/canvas/geometry.h"

#include "engine/fields/mapping.h"

namespace engine {
namespace {

struct Sides {
  float left, right, top, bottom;
  FIELDS(left, right, top, bottom)
};

}  // namespace

void Padding::ReadJson(const Json& json, Reading& reading) {
  if (json.IsNumber()) {
    *this = All(json.AsDouble());
  } else if (json.IsObject()) {
    Sides sides{left, right, top, bottom};
    reading.Read(sides, json);
    *this = {sides.left, sides.right, sides.top, sides.bottom};
  } else {
    ReadNumbers({&left, &right, &top, &bottom}, "", json, reading);
  }
}

Json Padding::ToJson() const { return Json::Array{left, right, top, bottom}; }

Rect BoxAround(const Rect& area, const Matrix4& transform) {
  const Vector2 half = area.Size() / 2.f;
  const Vector2 center(transform * Vector4(area.Center(), 0, 1));
  // Each half side adds its share to both axes. A box of 4 by 2 after a quarter turn has the reach
  // (0, 2) + (1, 0) = (1, 2), so it becomes 2 by 4.
  const Vector2 reach =
      glm::abs(Vector2(transform[0]) * half.x) + glm::abs(Vector2(transform[1]) * half.y);
  return Rect::FromCorners(center - reach, center + reach);
}

std::optional<Vector2> Unproject(Vector2 point, const Matrix4& transform) {
  const glm::mat2 flat(transform);
  if (glm::determinant(flat) == 0) return std::nullopt;
  // With a scale of 2 and a shift of (10, 0), the point (14, 6) comes from (2, 3).
  return glm::inverse(flat) * (point - Vector2(transform[3]));
}

}  // namespace engine
