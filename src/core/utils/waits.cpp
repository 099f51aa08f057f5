/*
 * Routines that pause for real seconds or for counted physics steps.
 */
#include "core/utils/waits.h"

#include "engine/time/clock.h"

namespace Utils {

Routine WaitForSecondsNoTimeScale(float seconds) {
  if (seconds > 0) co_await RealSeconds{seconds};
}

Routine WaitForSecondsFixed(float seconds, std::function<bool()> breakCheck) {
  // Part of a step counts as a whole one: 2.5 steps' worth waits 3.
  for (float waited = 0; waited < seconds; waited += Clock::kPhysicsStep) {
    if (breakCheck && breakCheck()) break;
    co_await PhysicsStep{};
  }
}

}  // namespace Utils
