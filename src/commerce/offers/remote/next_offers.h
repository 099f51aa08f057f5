#pragma once

#include "core/server_clock.h"

// When the offers must be fetched again. Offers start at midnight, and the server announces them at
// most a day before. The margin is necessary because the client's clock may be slightly ahead of
// the server's.
inline DateTime NextOffersAt() {
  constexpr double kMargin = 2;
  return ServerClock::Now().AddSeconds(-kMargin).Date().AddDays(1).AddSeconds(kMargin);
}
