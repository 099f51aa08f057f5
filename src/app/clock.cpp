/*
 * Hands out the game's clocks and derives from them the epoch seconds, the time zone in minutes
 * and the lock on a new account.
 */
#include "app/clock.h"

#include "app/session.h"
#include "core/device/app_date_time.h"
#include "core/device/region.h"
#include "core/server_clock.h"
#include "engine/base/strings.h"
#include "profile/local_profile.h"

namespace App {

DateTime ServerTime() { return ServerClock::Now(); }
DateTime UtcNow() { return ZRV::AppDateTime::UtcNow(); }
DateTime FromServerTime(DateTime time) { return Service<ServerClock>().FromServerTime(time); }

double GetUnixEpoch(DateTime date) { return (date.ToUtc() - DateTime::UnixEpoch()).TotalSeconds(); }

int GetMinutesTimeZone() {
  std::string hours = ZRV::Region::TimeZone().substr(0, 3);
  // Only a plus is cut off: "+05:30" becomes "05" and gives 300, "-03:00" stays "-03" and gives
  // -180. Text that is no number gives 0.
  if (hours.starts_with('+')) hours.erase(0, 1);
  return ParseNumber<int>(hours).value_or(0) * 60;
}

bool LegionModeTimeLocked() {
  // An account made at 23:50 is locked for ten minutes, one made at 00:10 for almost a whole day.
  return ServerTime() < UserProfile().CreatedAtDate().Date().AddDays(1);
}

}  // namespace App
