// The small words of arranging things. As everywhere, x points right and y up.
#pragma once

#include <optional>

#include "engine/fwd.h"
#include "engine/math/rect.h"

namespace engine {

// Also the index into a vector: `size[Axis::Vertical]`.
struct Axis {
  enum Index { Horizontal, Vertical };
};

// clang-format off
enum class Alignment {
  UpperLeft,  UpperCenter,  UpperRight,
  MiddleLeft, MiddleCenter, MiddleRight,
  LowerLeft,  LowerCenter,  LowerRight,
};
// clang-format on

// The place as a share of a rectangle: (0, 0) for the lower left, (1, 1) for the upper right.
inline Vector2 PointOf(Alignment alignment) {
  const int index = static_cast<int>(alignment);
  return Vector2(index % 3, 2 - index / 3) / 2.f;
}

struct Padding {
  float left = 0, right = 0, top = 0, bottom = 0;

  static constexpr Padding All(float width) { return {width, width, width, width}; }

  // Left and right together, and top and bottom.
  Vector2 Total() const { return {left + right, top + bottom}; }
  Rect Shrink(const Rect& area) const {
    return Rect::FromCorners(area.Min() + Vector2(left, bottom), area.Max() - Vector2(right, top));
  }
  bool operator==(const Padding&) const = default;

  // Stored as one number for all sides, as [left, right, top, bottom], or as an object of these.
  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;
};

// The upright box around a rectangle that was moved, turned and scaled.
Rect BoxAround(const Rect& area, const Matrix4& transform);
// The point of the plane z = 0 that `transform` takes to this x and y; none if it flattens the
// plane.
std::optional<Vector2> Unproject(Vector2 point, const Matrix4& transform);

// What a part asks of its layout group along one axis.
struct LayoutSize {
  float min = 0, preferred = 0;
  float flexible = 0;  // Its weight when spare room is shared out.
};

}  // namespace engine
