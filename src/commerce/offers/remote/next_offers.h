#pragma once

#include "core/server_clock.h"

// Offers start at midnight, and the server announces them a day ahead at most. So no answer about
// them holds for longer. The client's idea of the server's time may be a little ahead.
inline DateTime NextOffersAt() {
  constexpr double kMargin = 2;
  return ServerClock::Now().AddSeconds(-kMargin).Date().AddDays(1).AddSeconds(kMargin);
}
