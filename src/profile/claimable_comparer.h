#pragma once

#include "data/fwd.h"

namespace User {

// When two things that orders grant are the same, so that nothing is ordered twice: items as the
// inventory has it, and upgrades of tanks by the tank's definition and the step. Nothing else ever
// is.
struct ClaimableComparer {
  static bool Equals(const IClaimable& a, const IClaimable& b);
};

}  // namespace User
