#pragma once

#include "engine/math/scalar.h"

namespace User {

// What the score that is missing for a level of the battle pass costs, in whole gems. The server
// charges the same.
inline int PriceOfPassScore(float convertRate, int missing) {
  return engine::TruncateToInt(convertRate * static_cast<float>(missing));
}

}  // namespace User
