// Dates as Unix time. They count from 1970 in the date's own kind: nothing is converted to UTC.
#pragma once

#include "core/fwd.h"
#include "engine/time/date_time.h"

namespace ZRV::DateTimeExtensions {

constexpr DateTime FromEpoch(int64_t seconds) {
  constexpr int64_t kBeyondAnyDate = 400'000'000'000;
  seconds = std::clamp(seconds, -kBeyondAnyDate, kBeyondAnyDate);
  return DateTime::UnixEpoch() + TimeSpan::FromTicks(seconds * TimeSpan::kTicksPerSecond);
}
constexpr int64_t ToMillis(DateTime date) {
  return (date - DateTime::UnixEpoch()).Ticks() / TimeSpan::kTicksPerMillisecond;
}
constexpr int64_t ToEpoch(DateTime date) { return ToMillis(date) / 1000; }
constexpr int64_t UtcUnix(DateTime date) { return ToMillis(date); }

}  // namespace ZRV::DateTimeExtensions
