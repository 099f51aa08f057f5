#pragma once

#include "engine/math/scalar.h"

namespace User {

// Grants come from the server, so a sum stops at the ends of the type.
constexpr int SaturatingAdd(int a, int b) {
  return engine::TruncateToInt(static_cast<double>(a) + b);
}

}  // namespace User
