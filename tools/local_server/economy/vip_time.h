#pragma once

#include <optional>

#include "engine/fields/fields.h"
#include "engine/time/date_time.h"

namespace LocalServer {

// Since when the player has been a VIP without a break; his profile only knows the first time.
struct VipTime {
  static constexpr char kKey[] = "vipTime";
  std::optional<DateTime> since;
  FIELDS(since)
};

}  // namespace LocalServer
