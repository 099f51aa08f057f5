#pragma once

#include "engine/fwd.h"
#include "engine/math/vectors.h"

namespace engine {

// (x, y) is the lower left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  static Rect FromCorners(Vector2 min, Vector2 max) {
    return {min.x, min.y, max.x - min.x, max.y - min.y};
  }

  Vector2 Min() const { return {x, y}; }
  Vector2 Max() const { return {x + width, y + height}; }
  Vector2 Size() const { return {width, height}; }
  Vector2 Center() const { return Min() + Size() / 2.f; }
  bool IsEmpty() const { return width <= 0 || height <= 0; }
  // The right and the top edge are outside.
  bool Contains(Vector2 p) const {
    return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height;
  }
  bool Overlaps(const Rect& other) const { return !Intersection(other).IsEmpty(); }
  Rect Intersection(const Rect& other) const {
    const Vector2 min = glm::max(Min(), other.Min());
    return FromCorners(min, glm::max(min, glm::min(Max(), other.Max())));
  }
  bool operator==(const Rect&) const = default;

  // Stored as [x, y, width, height].
  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;
};

}  // namespace engine
