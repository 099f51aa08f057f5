/*
 * Holds a length of time as one signed 64-bit count of ticks. Factories that take a double scale
 * it through Of, which rounds to a whole tick, and the Total functions divide back through In.
 * Addition and negation stop at Min and Max, and subtraction and the compound operators are built
 * on them.
 */
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/fwd.h"
#include "engine/math/scalar.h"

namespace engine {

// A length of time in ticks of 100 ns. Arithmetic stops at the ends instead of wrapping.
class TimeSpan {
 public:
  // One tick is 100 ns, so a millisecond has 10'000.
  static constexpr int64_t kTicksPerMillisecond = 10'000;
  static constexpr int64_t kTicksPerSecond = 1000 * kTicksPerMillisecond;
  static constexpr int64_t kTicksPerMinute = 60 * kTicksPerSecond;
  static constexpr int64_t kTicksPerHour = 60 * kTicksPerMinute;
  static constexpr int64_t kTicksPerDay = 24 * kTicksPerHour;

  constexpr TimeSpan() = default;

  static constexpr TimeSpan FromTicks(int64_t ticks) { return TimeSpan(ticks); }
  static constexpr TimeSpan FromMilliseconds(double n) { return Of(n, kTicksPerMillisecond); }
  static constexpr TimeSpan FromSeconds(double n) { return Of(n, kTicksPerSecond); }
  static constexpr TimeSpan FromMinutes(double n) { return Of(n, kTicksPerMinute); }
  static constexpr TimeSpan FromHours(double n) { return Of(n, kTicksPerHour); }
  static constexpr TimeSpan FromDays(double n) { return Of(n, kTicksPerDay); }
  static constexpr TimeSpan Zero() { return {}; }
  static constexpr TimeSpan Max() { return TimeSpan(INT64_MAX); }
  static constexpr TimeSpan Min() { return TimeSpan(INT64_MIN); }

  constexpr int64_t Ticks() const { return _ticks; }

  // The parts of "d.hh:mm:ss.fff"; all are negative in a negative span.
  constexpr int Days() const { return _ticks / kTicksPerDay; }
  // The remainder drops whole days: a span of 36.5 hours has Hours 12 but TotalHours 36.5.
  // Division cuts toward zero, so minus 90 minutes has Hours -1 and Minutes -30.
  constexpr int Hours() const { return _ticks / kTicksPerHour % 24; }
  constexpr int Minutes() const { return _ticks / kTicksPerMinute % 60; }
  constexpr int Seconds() const { return _ticks / kTicksPerSecond % 60; }
  constexpr int Milliseconds() const { return _ticks / kTicksPerMillisecond % 1000; }

  constexpr double TotalDays() const { return In(kTicksPerDay); }
  constexpr double TotalHours() const { return In(kTicksPerHour); }
  constexpr double TotalMinutes() const { return In(kTicksPerMinute); }
  constexpr double TotalSeconds() const { return In(kTicksPerSecond); }
  constexpr double TotalMilliseconds() const { return In(kTicksPerMillisecond); }

  constexpr TimeSpan operator+(TimeSpan other) const {
    int64_t sum;
    if (!__builtin_add_overflow(_ticks, other._ticks, &sum)) return TimeSpan(sum);
    // A sum overflows only if both signs agree, so the left one tells which end was passed.
    return _ticks < 0 ? Min() : Max();
  }
  // The lowest count has no positive counterpart in 64 bits.
  constexpr TimeSpan operator-() const { return _ticks == INT64_MIN ? Max() : TimeSpan(-_ticks); }
  constexpr TimeSpan operator-(TimeSpan other) const { return *this + -other; }
  // The span's own ticks serve as the unit, so the result is rounded too: 5 ticks times 0.5 gives
  // 3.
  constexpr TimeSpan operator*(double factor) const { return Of(factor, _ticks); }
  constexpr TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
  constexpr TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
  auto operator<=>(const TimeSpan&) const = default;

  // "[-][d.]hh:mm:ss[.fffffff]", which is also the stored form.
  std::string ToString() const;
  static std::optional<TimeSpan> Parse(std::string_view text);
  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;

 private:
  constexpr explicit TimeSpan(int64_t ticks) : _ticks(ticks) {}
  static constexpr TimeSpan Of(double count, int64_t unit) {
    // A double holds whole numbers exactly up to 2^53, about 28.5 years of ticks. Beyond that
    // single ticks can be lost, while FromTicks keeps them.
    const double ticks = count * unit;
    // The half takes the sign of the value, so that halves round away from zero: -2.5 gives -3.
    return TimeSpan(TruncateToInt<int64_t>(ticks + (ticks < 0 ? -0.5 : 0.5)));
  }
  constexpr double In(int64_t unit) const { return static_cast<double>(_ticks) / unit; }

  int64_t _ticks = 0;
};

}  // namespace engine
