#pragma once

#include <cmath>
#include <optional>

#include "core/fwd.h"
#include "engine/math/scalar.h"

namespace Utils {

using engine::Clamp;

// From 0 to `b` - 1, also for a negative `a`; 0 when `b` is 0.
constexpr int NaturalMod(int a, int b) {
  if (b == 0) return 0;
  const int64_t rest = int64_t{a} % b;
  return static_cast<int>(rest < 0 ? rest + b : rest);
}

// The straight line that sends `inA` to `outA` and `inB` to `outB`.
constexpr float LinearTranfer(float value, float inA, float inB, float outA, float outB) {
  return ((value - inB) * outA + (inA - value) * outB) / (inA - inB);
}

// Relative to their size, so never for two zeros.
inline bool NearlyEqual(double a, double b, double epsilon) {
  return std::abs(a - b) < epsilon * (std::abs(a) + std::abs(b));
}

// Of those that have a value.
constexpr std::optional<float> NullableMin(std::optional<float> a, std::optional<float> b) {
  return a && (!b || *a < *b) ? a : b;
}
constexpr std::optional<float> NullableMax(std::optional<float> a, std::optional<float> b) {
  return a && (!b || *a > *b) ? a : b;
}

}  // namespace Utils
