// A player's days begin at the midnight of the device's time zone.
#pragma once

#include <algorithm>

#include "engine/json/json.h"
#include "engine/time/date_time.h"

namespace LocalServer {

// The offset in minutes that a request gives as "tz", kept within those that exist.
inline int ZoneMinutesIn(const engine::Json& body) {
  constexpr int kLargest = 14 * 60;
  return std::clamp<int>(body["tz"].AsInt(), -kLargest, kLargest);
}

inline engine::DateTime LastMidnight(engine::DateTime time, int zoneMinutes) {
  return time.AddMinutes(zoneMinutes).Date().AddMinutes(-zoneMinutes);
}

}  // namespace LocalServer
