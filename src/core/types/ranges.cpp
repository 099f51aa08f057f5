/*
 * Draws random values for both interval types from one shared generator, and formats one of them
 * as text.
 */
#include "core/types/ranges.h"

#include "engine/math/random.h"

float FloatRange::RandomValue() const { return Random::Shared().Range(_min, _max); }

std::string FloatRange::ToString() const {
  return fmt::format("FloatRange [min{} max{}]", _min, _max);
}

float Utils::Range::RandomValue() const { return Random::Shared().Range(Min, Max); }

int Utils::Range::RandomInt() const {
  // Both ends are made whole before the draw, so the fractions of the ends have no influence on
  // it.
  return Random::Shared().Range(TruncateToInt(Min), TruncateToInt(Max));
}
