#pragma once

#include "engine/time/time_span.h"

namespace engine {

enum class DateTimeKind : uint8_t { Unspecified, Utc, Local };
enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// A date in ticks of 100 ns from year 1. The default is the minimum, and means "unset". Arithmetic
// stops at years 1 and 9999. Comparisons and differences look at the ticks alone, not at the kind.
class DateTime {
 public:
  constexpr DateTime() = default;
  // Raises a range error for a day that the calendar does not have.
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           DateTimeKind kind = DateTimeKind::Utc);

  static constexpr DateTime FromTicks(int64_t ticks, DateTimeKind kind = DateTimeKind::Utc) {
    DateTime date;
    date._ticks = Clamp(ticks, 0, kMaxTicks);
    date._kind = kind;
    return date;
  }
  static constexpr DateTime Min() { return {}; }
  static constexpr DateTime Max() { return FromTicks(kMaxTicks); }
  static constexpr DateTime UnixEpoch() { return FromTicks(621'355'968'000'000'000); }
  static int DaysInMonth(int year, int month);

  constexpr int64_t Ticks() const { return _ticks; }
  constexpr DateTimeKind Kind() const { return _kind; }
  constexpr bool IsSet() const { return _ticks != 0; }

  int Year() const;
  int Month() const;
  int Day() const;
  engine::DayOfWeek DayOfWeek() const;
  constexpr int Hour() const { return TimeOfDay().Hours(); }
  constexpr int Minute() const { return TimeOfDay().Minutes(); }
  constexpr int Second() const { return TimeOfDay().Seconds(); }
  constexpr int Millisecond() const { return TimeOfDay().Milliseconds(); }
  constexpr TimeSpan TimeOfDay() const {
    return TimeSpan::FromTicks(_ticks % TimeSpan::kTicksPerDay);
  }
  // Midnight of the same day.
  constexpr DateTime Date() const { return *this - TimeOfDay(); }

  constexpr DateTime operator+(TimeSpan span) const {
    return FromTicks((TimeSpan::FromTicks(_ticks) + span).Ticks(), _kind);
  }
  constexpr DateTime operator-(TimeSpan span) const { return *this + -span; }
  constexpr TimeSpan operator-(DateTime other) const {
    return TimeSpan::FromTicks(_ticks - other._ticks);
  }
  constexpr DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
  constexpr DateTime& operator-=(TimeSpan span) { return *this = *this - span; }
  constexpr DateTime AddSeconds(double n) const { return *this + TimeSpan::FromSeconds(n); }
  constexpr DateTime AddMinutes(double n) const { return *this + TimeSpan::FromMinutes(n); }
  constexpr DateTime AddHours(double n) const { return *this + TimeSpan::FromHours(n); }
  constexpr DateTime AddDays(double n) const { return *this + TimeSpan::FromDays(n); }
  constexpr bool operator==(const DateTime& other) const { return _ticks == other._ticks; }
  constexpr auto operator<=>(const DateTime& other) const { return _ticks <=> other._ticks; }

  // By the device's time zone. A date of unspecified kind is converted as if it were of the
  // opposite kind. An unset date stays unset.
  DateTime ToUtc() const;
  DateTime ToLocal() const;

  // "yyyy-MM-ddTHH:mm:ss", up to 7 digits of fraction, then "Z", an offset or nothing. The result
  // is in UTC; `zoneless` tells how to take a text without a zone.
  static std::optional<DateTime> Parse(std::string_view text,
                                       DateTimeKind zoneless = DateTimeKind::Utc);
  // The same form in UTC, with as much of the fraction as there is.
  std::string ToString() const;
  // Replaces yyyy, yy, MM, M, dd, d, HH, H, mm, m, ss, s and runs of f; other characters stay.
  std::string Format(std::string_view pattern) const;
  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;

 private:
  static constexpr int64_t kMaxTicks = 3'155'378'975'999'999'999;

  int64_t _ticks = 0;
  DateTimeKind _kind = DateTimeKind::Unspecified;
};

}  // namespace engine
