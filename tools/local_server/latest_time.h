#pragma once

#include "engine/fields/mapping.h"
#include "engine/time/clock.h"

namespace LocalServer {

// The server's time when something was last stored, and the system's date then. The time of a home
// never goes back: while the system's date is earlier, it goes on from here.
struct LatestTime {
  static constexpr char kKey[] = "latestTime";

  // How far the server's time is ahead of the system's date. What has passed since then counts too,
  // but not the years by which a wrong date is put right.
  TimeSpan Lead() const {
    constexpr TimeSpan kMostPassed = TimeSpan::FromDays(30);
    const DateTime now = SystemUtcNow();
    if (now >= time) return TimeSpan::Zero();
    const TimeSpan passed = systemDate.IsSet() ? now - systemDate : TimeSpan::Zero();
    return time + std::clamp(passed, TimeSpan::Zero(), kMostPassed) - now;
  }

  DateTime time;
  DateTime systemDate;  // Unset in the homes of earlier versions.
  FIELDS(time, systemDate)
};

}  // namespace LocalServer
