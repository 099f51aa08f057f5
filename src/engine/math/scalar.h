// Arithmetic on single numbers. Angles are in degrees.
#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <limits>
#include <numbers>

namespace engine {

inline constexpr float kPi = std::numbers::pi_v<float>;
inline constexpr float kDegToRad = kPi / 180;
inline constexpr float kRadToDeg = 180 / kPi;

// Drops the fraction. What lies beyond the type becomes its nearest end, and not-a-number 0: a
// plain cast would be undefined for both.
template <std::integral Int = int>
constexpr Int TruncateToInt(double value) {
  using Limits = std::numeric_limits<Int>;
  if (value != value) return 0;
  if (value <= static_cast<double>(Limits::min())) return Limits::min();
  if (value >= static_cast<double>(Limits::max())) return Limits::max();
  return static_cast<Int>(value);
}
template <std::integral Int = int>
Int FloorToInt(double value) {
  return TruncateToInt<Int>(std::floor(value));
}
template <std::integral Int = int>
Int CeilToInt(double value) {
  return TruncateToInt<Int>(std::ceil(value));
}
// Halves go to the even neighbour.
template <std::integral Int = int>
Int RoundToInt(double value) {
  return TruncateToInt<Int>(std::nearbyint(value));
}

// Unlike std::clamp, this is defined for `min` above `max`: `min` is tested first.
template <class T>
constexpr T Clamp(T value, std::type_identity_t<T> min, std::type_identity_t<T> max) {
  return value < min ? min : value > max ? max : value;
}
constexpr float Clamp01(float value) { return Clamp(value, 0, 1); }
// Zero counts as positive.
constexpr float Sign(float value) { return value >= 0 ? 1 : -1; }

constexpr float LerpUnclamped(float from, float to, float t) { return from + (to - from) * t; }
constexpr float Lerp(float from, float to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
constexpr float InverseLerp(float from, float to, float value) {
  return from == to ? 0 : Clamp01((value - from) / (to - from));
}

bool Approximately(float a, float b);
// Wraps `value` into 0 to `length`.
float Repeat(float value, float length);
float PingPong(float value, float length);
float MoveTowards(float from, float to, float maxStep);
float SmoothStep(float from, float to, float t);
// The shortest turn, -180 to 180.
float DeltaAngle(float from, float to);
float LerpAngle(float from, float to, float t);

// One step of a critically damped approach that takes about `smoothTime`.
float SmoothDamp(float from, float to, float& velocity, float smoothTime, float deltaTime,
                 float maxSpeed = std::numeric_limits<float>::infinity());

}  // namespace engine
