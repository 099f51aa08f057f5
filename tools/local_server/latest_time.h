#pragma once

#include "engine/fields/mapping.h"
#include "engine/time/clock.h"

namespace LocalServer {

// The server's time when something was last stored. The time of a home never goes back: while the
// system's date is earlier, it goes on from here.
struct LatestTime {
  static constexpr char kKey[] = "latestTime";

  // How far the server's time is ahead of the system's date.
  TimeSpan Lead() const { return std::max(time - SystemUtcNow(), TimeSpan::Zero()); }

  DateTime time;
  FIELDS(time)
};

}  // namespace LocalServer
