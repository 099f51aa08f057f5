/*
 * Derives server time from the device's UTC clock and an offset held in a service.
 */
#include "core/server_clock.h"

#include "core/device/app_date_time.h"

DateTime ServerClock::Now() {
  return Service<ServerClock>().ToServerTime(ZRV::AppDateTime::UtcNow());
}

void ServerClock::Synchronise(DateTime serverTime) {
  // With the server at 12:05 and the device at 12:00, the offset becomes five minutes.
  if (serverTime.IsSet()) _offset = serverTime - ZRV::AppDateTime::UtcNow();
}
