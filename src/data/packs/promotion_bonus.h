#pragma once

#include "core/fwd.h"
#include "engine/math/scalar.h"

// What a promotion adds to an amount of currency, where 200 percent doubles it. Halves round to
// even. The client and the local server both credit this.
inline int PromotionBonus(int amount, int percent) {
  const float share = static_cast<float>(std::max(percent, 100) - 100) / 100;
  return TruncateToInt(std::nearbyint(share * static_cast<float>(amount)));
}
