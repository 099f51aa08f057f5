#pragma once

#include <cstdint>

#include "engine/math/vectors.h"

namespace engine {

// A source of repeatable random numbers, the same on every machine. A simulation owns its own;
// everything else draws from `Shared()`. Not for secrets.
class Random {
 public:
  // Seeded by the system.
  Random();
  explicit Random(int seed) { Reseed(seed); }

  // The current world's generator.
  static Random& Shared();

  void Reseed(int seed);

  uint32_t Bits();
  // 0 to 1, both included.
  float Value();
  // Both ends included.
  float Range(float min, float max);
  // Without `max`; `min` when the two are equal.
  int Range(int min, int max);
  Vector2 InsideUnitCircle();
  Vector3 InsideUnitSphere();

 private:
  uint64_t _state = 0;
};

// Smooth noise in about 0 to 1; it is 0.5 on whole coordinates.
float PerlinNoise(float x, float y);

}  // namespace engine
