#pragma once

#include "core/fwd.h"
#include "engine/time/date_time.h"

// The metagame server's time: the trusted device clock, plus the offset that the server last told.
// A service; until the first connect the offset is zero.
class ServerClock {
 public:
  // The server's time in the current world, in UTC.
  static DateTime Now();
  // Whether the period runs now; its end is outside.
  static bool IsWithin(DateTime start, DateTime end) {
    const DateTime now = Now();
    return start <= now && now < end;
  }

  DateTime ToServerTime(DateTime deviceTime) const { return deviceTime + _offset; }
  DateTime FromServerTime(DateTime serverTime) const { return serverTime - _offset; }
  TimeSpan Offset() const { return _offset; }

  // Makes `serverTime` the present. An unset date changes nothing.
  void Synchronise(DateTime serverTime);

 private:
  TimeSpan _offset;
};
