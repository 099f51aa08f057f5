/*
 * Draws numbers from a 64-bit counter: `Bits` moves the state by a fixed stride and scrambles it,
 * and the other draws are built on that. The same seed and order of calls give the same numbers,
 * so one extra draw shifts what follows. `PerlinNoise` keeps no state and scrambles lattice
 * corners instead.
 */
#include "engine/math/random.h"

#include <random>

#include "engine/world/world.h"

namespace engine {
namespace {

// It is odd, so the counter runs through all 2^64 states before it repeats.
constexpr uint64_t kStride = 0x9E3779B97F4A7C15;

// Neighbouring inputs give unrelated outputs, so seeds like 1, 2, 3 are as good as any.
uint32_t Scramble(uint64_t bits) {
  bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
  bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
  return static_cast<uint32_t>((bits ^ bits >> 31) >> 32);
}

template <class Vector>
Vector InsideUnitBall(Random& random) {
  Vector point;
  // Points outside the ball are drawn again, which keeps the spread even; the number of draws per
  // call therefore varies.
  do {
    for (int i = 0; i < Vector::length(); ++i) point[i] = random.Range(-1.f, 1.f);
  } while (SquaredLength(point) > 1);
  return point;
}

// The slope of a lattice corner, met at the offset (x, y) from it.
float Slope(uint32_t cornerX, uint32_t cornerY, float x, float y) {
  const uint32_t bits = Scramble((uint64_t{cornerX} << 32 | cornerY) + kStride);
  return (bits & 1 ? x : -x) + (bits & 2 ? y : -y);
}

float Fade(float t) { return t * t * t * (t * (t * 6 - 15) + 10); }

}  // namespace

Random::Random() : Random(static_cast<int>(std::random_device()())) {}

Random& Random::Shared() { return Service<Random>(); }

void Random::Reseed(int seed) { _state = static_cast<uint32_t>(seed); }

uint32_t Random::Bits() { return Scramble(_state += kStride); }

float Random::Value() { return static_cast<float>(Bits() >> 8) / 0xFFFFFF; }

float Random::Range(float min, float max) { return LerpUnclamped(min, max, Value()); }

int Random::Range(int min, int max) {
  const int64_t width = int64_t{max} - min;
  // The high half of the 64-bit product scales the bits to the width: for 10, bits of 0x80000000
  // give 5. A `max` below `min` counts down: from 5 to 2 gives 5, 4 or 3.
  const auto steps = static_cast<int64_t>(Bits() * static_cast<uint64_t>(std::abs(width)) >> 32);
  return static_cast<int>(width < 0 ? min - steps : min + steps);
}

Vector2 Random::InsideUnitCircle() { return InsideUnitBall<Vector2>(*this); }

Vector3 Random::InsideUnitSphere() { return InsideUnitBall<Vector3>(*this); }

float PerlinNoise(float x, float y) {
  // Unsigned, so that the corner after the largest int wraps instead of overflowing.
  const auto left = static_cast<uint32_t>(FloorToInt(x));
  const auto bottom = static_cast<uint32_t>(FloorToInt(y));
  x -= std::floor(x);
  y -= std::floor(y);
  const float low = Lerp(Slope(left, bottom, x, y), Slope(left + 1, bottom, x - 1, y), Fade(x));
  const float high =
      Lerp(Slope(left, bottom + 1, x, y - 1), Slope(left + 1, bottom + 1, x - 1, y - 1), Fade(x));
  return 0.5f + 0.5f * Lerp(low, high, Fade(y));
}

}  // namespace engine
