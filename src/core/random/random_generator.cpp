/*
 * Supplies random numbers behind `IRandom` from two sources: the engine's shared generator, and a
 * seeded xorshift whose four words `SetSeed` fills and each `Get` moves along by one.
 */
#include "core/random/random_generator.h"

#include "core/fwd.h"
#include "engine/math/random.h"
#include "engine/world/world.h"

namespace Framework {
namespace {

struct GlobalRandom final : IRandom {
  float Value() override { return Random::Shared().Value(); }
  float Range(float min, float max) override { return Random::Shared().Range(min, max); }
  int Range(int min, int max) override { return Random::Shared().Range(min, max); }
};

}  // namespace

void RandomGenerator::XorShift::SetSeed(uint32_t seed) {
  constexpr uint32_t kSpread = 1812433253;
  _x = seed;
  // Even a seed of 0 gives `_y` = 1, so the state is not all zeros, which xorshift could never
  // leave.
  _y = _x * kSpread + 1;
  _z = _y * kSpread + 1;
  _w = _z * kSpread + 1;
}

uint32_t RandomGenerator::XorShift::Get() {
  const uint32_t t = _x ^ _x << 11;
  _x = _y;
  _y = _z;
  _z = _w;
  return _w ^= _w >> 19 ^ t ^ t >> 8;
}

IRandom& RandomGenerator::Global() { return Service<GlobalRandom>(); }

RandomGenerator::RandomGenerator(int seed)
    : _rand(static_cast<uint32_t>(seed != 0 ? seed : Time::Device().Local().Ticks())) {}

float RandomGenerator::Range(float min, float max) {
  const float share = _rand.GetFloat();
  return share * min + (1 - share) * max;
}

int RandomGenerator::Range(int min, int max) {
  // Equal ends would mean a remainder by 0 below.
  if (min == max) return min;
  // 64 bits hold the widest span between two ints. From 5 to 2 the step is 0 to 2, which gives 5,
  // 4 or 3.
  const int64_t step = _rand.Get() % std::abs(int64_t{max} - min);
  return static_cast<int>(min < max ? min + step : min - step);
}

}  // namespace Framework
