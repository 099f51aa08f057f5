// Closed intervals. There are two because their stored names differ.
#pragma once

#include <string>

#include "core/fwd.h"
#include "engine/fields/fields.h"

class FloatRange {
 public:
  static const FloatRange Normal;

  constexpr FloatRange() = default;
  constexpr FloatRange(float min, float max) : _min(min), _max(max) {}

  constexpr float Min() const { return _min; }
  constexpr float Max() const { return _max; }
  constexpr bool Contains(float value) const { return _min <= value && value <= _max; }
  // Draws from the shared generator.
  float RandomValue() const;

  bool operator==(const FloatRange&) const = default;
  std::string ToString() const;

 private:
  float _min = 0, _max = 0;
  FIELDS(_min, _max)
};

inline constexpr FloatRange FloatRange::Normal{0, 1};

namespace Utils {

// The amounts that a reward may have.
struct Range {
  float Min = 0, Max = 0;

  bool IsZero() const { return Min == 0 && Max == 0; }
  float RandomValue() const;
  // Never `Max`, unless the two ends are equal.
  int RandomInt() const;

  bool operator==(const Range&) const = default;
  FIELDS(Min, Max)
};

}  // namespace Utils
