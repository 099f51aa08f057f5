/*
 * Draws from the engine's shared generator, and keeps a second one, seeded from the clock, for
 * picks.
 */
#include "core/random/random_picks.h"

#include "engine/world/world.h"

namespace Utils {
namespace {

int ClockSeed() { return static_cast<int>(Time::Device().Local().Ticks()); }

struct PickSource {
  // The complement never equals the clock value itself, so a seed taken in the same tick differs
  // from the one the shared generator gets.
  Random generator{~ClockSeed()};
};

}  // namespace

float NormalRandomRange(float min, float max) {
  float sum = 0;
  for (int draw = 0; draw < 3; ++draw) sum += Random::Shared().Range(min, max);
  return sum / 3;
}

Random& FreshRandom() {
  Random::Shared().Reseed(ClockSeed());
  return Service<PickSource>().generator;
}

}  // namespace Utils
