#pragma once

#include <algorithm>
#include <utility>

#include "engine/time/date_time.h"

// When to ask for what follows an ended period. A server that is late with it, or gives no answer,
// is asked again after longer and longer pauses.
class LatePeriod {
 public:
  // In seconds: none for a new date, then a minute, two, four, and so on up to a quarter of an
  // hour.
  float NextPause(DateTime end) {
    constexpr float kFirst = 60, kLongest = 15 * 60;
    if (std::exchange(_askedFor, end) != end) return _pause = 0;
    return _pause = std::clamp(_pause * 2, kFirst, kLongest);
  }

 private:
  DateTime _askedFor;
  float _pause = 0;
};
