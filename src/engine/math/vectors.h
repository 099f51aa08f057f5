// Space: x points right, y up, z forward; a positive yaw turns z towards x. Angles are in degrees.
#pragma once

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>

#include "engine/math/scalar.h"

namespace engine {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;  // Starts as no rotation.
using Matrix4 = glm::mat4;

inline constexpr Vector3 kRight{1, 0, 0};
inline constexpr Vector3 kUp{0, 1, 0};
inline constexpr Vector3 kForward{0, 0, 1};

template <int N>
using VectorN = glm::vec<N, float>;

template <int N>
float SquaredLength(VectorN<N> v) {
  return glm::dot(v, v);
}
// Zero for a vector too short to have a direction.
template <int N>
VectorN<N> Normalized(VectorN<N> v) {
  const float length = glm::length(v);
  return length > 1e-5f ? v / length : VectorN<N>(0);
}
template <int N>
VectorN<N> LerpUnclamped(VectorN<N> from, VectorN<N> to, float t) {
  return from + (to - from) * t;
}
template <int N>
VectorN<N> Lerp(VectorN<N> from, VectorN<N> to, float t) {
  return LerpUnclamped(from, to, Clamp01(t));
}
template <int N>
VectorN<N> ClampLength(VectorN<N> v, float maxLength) {
  return SquaredLength(v) > maxLength * maxLength ? Normalized(v) * maxLength : v;
}
template <int N>
VectorN<N> MoveTowards(VectorN<N> from, VectorN<N> to, float maxStep) {
  const float distance = glm::distance(from, to);
  return distance <= maxStep || distance == 0 ? to : from + (to - from) / distance * maxStep;
}
template <int N>
VectorN<N> SmoothDamp(VectorN<N> from, VectorN<N> to, VectorN<N>& velocity, float smoothTime,
                      float deltaTime) {
  for (int i = 0; i < N; ++i)
    from[i] = SmoothDamp(from[i], to[i], velocity[i], smoothTime, deltaTime);
  return from;
}

float Angle(Vector3 a, Vector3 b);
float SignedAngle(Vector3 from, Vector3 to, Vector3 axis);

Quaternion AngleAxis(float degrees, Vector3 axis);
// (pitch, yaw, roll), applied as roll, then pitch, then yaw.
Quaternion Euler(Vector3 degrees);
// Each angle is in 0 to 360.
Vector3 EulerAngles(Quaternion rotation);
// No rotation for a zero `forward`.
Quaternion LookRotation(Vector3 forward, Vector3 up = kUp);
float Angle(Quaternion a, Quaternion b);
// Both take the shorter way, with `t` clamped to 0..1.
Quaternion Nlerp(Quaternion from, Quaternion to, float t);
Quaternion Slerp(Quaternion from, Quaternion to, float t);
Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegrees);

// Scales, then turns, then moves.
Matrix4 Placement(Vector3 position, Quaternion rotation, Vector3 scale);

}  // namespace engine
