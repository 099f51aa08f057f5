#pragma once

#include "core/fwd.h"
#include "engine/world/routine.h"

namespace Utils {

// Unlike `RealSeconds`, it takes no frame for 0 seconds.
Routine WaitForSecondsNoTimeScale(float seconds);
// Counts physics steps; ends early when `breakCheck` says so before one.
Routine WaitForSecondsFixed(float seconds, std::function<bool()> breakCheck = {});

}  // namespace Utils
