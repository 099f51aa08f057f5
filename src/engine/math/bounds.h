#pragma once

#include "engine/math/vectors.h"

namespace engine {

// A box along the axes. It starts empty.
struct Bounds {
  Vector3 min{std::numeric_limits<float>::max()}, max{std::numeric_limits<float>::lowest()};

  bool IsEmpty() const { return min.x > max.x; }
  Vector3 Center() const { return IsEmpty() ? Vector3(0) : (min + max) / 2.f; }
  Vector3 Size() const { return IsEmpty() ? Vector3(0) : max - min; }
  bool Contains(Vector3 point) const { return !IsEmpty() && glm::clamp(point, min, max) == point; }

  void Encapsulate(Vector3 point) { Encapsulate(Bounds{point, point}); }
  void Encapsulate(const Bounds& other) {
    min = glm::min(min, other.min);
    max = glm::max(max, other.max);
  }
  // The smallest box around this one after the placement.
  Bounds Transformed(const Matrix4& placement) const {
    if (IsEmpty()) return {};
    const Vector3 center = placement * Vector4(Center(), 1), half = Size() / 2.f;
    Vector3 reach(0);
    for (int axis = 0; axis < 3; ++axis) reach += glm::abs(Vector3(placement[axis])) * half[axis];
    return {center - reach, center + reach};
  }
};

struct Ray {
  Vector3 origin{0}, direction = kForward;  // The direction has length 1.

  Vector3 GetPoint(float distance) const { return origin + direction * distance; }
};

}  // namespace engine
