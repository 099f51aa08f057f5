/*
 * Converts between rotations and angles, axes or directions, and blends one rotation into another.
 * A zero axis or direction gives no rotation instead of not-a-number.
 */
#include "engine/math/vectors.h"

namespace engine {

float Angle(Vector3 a, Vector3 b) {
  // Unlike an arc cosine, this stays precise near 0 and 180 and needs no unit vectors; a zero
  // vector gives 0.
  return std::atan2(glm::length(glm::cross(a, b)), glm::dot(a, b)) * kRadToDeg;
}

float SignedAngle(Vector3 from, Vector3 to, Vector3 axis) {
  return Angle(from, to) * Sign(glm::dot(axis, glm::cross(from, to)));
}

Quaternion AngleAxis(float degrees, Vector3 axis) {
  axis = Normalized(axis);
  return axis == Vector3(0) ? Quaternion() : glm::angleAxis(degrees * kDegToRad, axis);
}

Quaternion Euler(Vector3 degrees) {
  const Vector3 radians = degrees * kDegToRad;
  return glm::angleAxis(radians.y, kUp) * glm::angleAxis(radians.x, kRight) *
         glm::angleAxis(radians.z, kForward);
}

Vector3 EulerAngles(Quaternion rotation) {
  const glm::mat3 axes = glm::mat3_cast(rotation);
  // The length of the forward axis seen from above. Near 0 the axis is vertical, and no yaw can be
  // read from it.
  const float level = std::hypot(axes[2].x, axes[2].z);
  Vector3 radians(std::atan2(-axes[2].y, level), 0, 0);
  if (level > 1e-4f) {
    radians.y = std::atan2(axes[2].x, axes[2].z);
    radians.z = std::atan2(axes[0].y, axes[1].y);
  } else {  // Straight up or down, yaw and roll are the same turn.
    radians.y = std::atan2(-axes[0].z, axes[0].x);
  }
  Vector3 degrees = radians * kRadToDeg;
  // Rounding noise just below 0 becomes a tiny positive angle, not one of almost 360; -90 becomes
  // 270.
  for (int i = 0; i < 3; ++i)
    degrees[i] = degrees[i] < -1e-4f ? degrees[i] + 360 : std::abs(degrees[i]);
  return degrees;
}

Quaternion LookRotation(Vector3 forward, Vector3 up) {
  forward = Normalized(forward);
  if (forward == Vector3(0)) return {};
  Vector3 right = Normalized(glm::cross(up, forward));
  // With `forward` along `up` the z axis gives the side instead. The sign makes it x both for
  // straight up and for straight down.
  if (right == Vector3(0)) right = Normalized(glm::cross(forward, kForward * Sign(forward.y)));
  if (right == Vector3(0)) right = kRight;
  return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

float Angle(Quaternion a, Quaternion b) {
  const Quaternion turn = glm::conjugate(a) * b;
  // A quaternion and its negative are the same rotation, so the sign of w is dropped; otherwise a
  // turn of 10 could come out as 350.
  return 2 * std::atan2(glm::length(Vector3(turn.x, turn.y, turn.z)), std::abs(turn.w)) * kRadToDeg;
}

Quaternion Nlerp(Quaternion from, Quaternion to, float t) {
  t = Clamp01(t);
  return glm::normalize(from * (1 - t) + to * (t * Sign(glm::dot(from, to))));
}

Quaternion Slerp(Quaternion from, Quaternion to, float t) {
  return glm::normalize(glm::slerp(from, to, Clamp01(t)));
}

Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegrees) {
  const float angle = Angle(from, to);
  // An angle of 90 with a limit of 30 blends by a third. Equal rotations return `to` for a limit
  // of 0 or more, so 0 is not divided by.
  return angle <= maxDegrees ? to : Slerp(from, to, maxDegrees / angle);
}

Matrix4 Placement(Vector3 position, Quaternion rotation, Vector3 scale) {
  Matrix4 matrix = glm::mat4_cast(rotation);
  for (int i = 0; i < 3; ++i) matrix[i] *= scale[i];
  matrix[3] = Vector4(position, 1);
  return matrix;
}

}  // namespace engine
