#pragma once

#include "core/fwd.h"
#include "engine/time/date_time.h"

namespace App {

// The clock of all game rules: the trusted device time plus the offset measured at the connect.
DateTime ServerTime();
DateTime UtcNow();
DateTime FromServerTime(DateTime time);
// Seconds since 1970.
double GetUnixEpoch(DateTime date);
// Whole hours only, as the server expects it: +05:30 gives 300.
int GetMinutesTimeZone();
// True until the day after the player's account was made.
bool LegionModeTimeLocked();

}  // namespace App
