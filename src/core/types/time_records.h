// Durations and dates in the form in which definitions store them.
#pragma once

#include <optional>
#include <string>

#include "core/server_clock.h"
#include "engine/fields/fields.h"
#include "engine/time/date_time.h"

namespace Utils {

class TimeSpanWrapper {
 public:
  TimeSpanWrapper() = default;
  // Drops what is less than a millisecond.
  TimeSpanWrapper(TimeSpan span);

  TimeSpan ToTimeSpan() const;
  operator TimeSpan() const { return ToTimeSpan(); }

 private:
  int _days = 0, _hours = 0, _minutes = 0, _seconds = 0, _milliseconds = 0;
  FIELDS(_days, _hours, _minutes, _seconds, _milliseconds)
};

class DateTimeWrapper {
 public:
  // Of unspecified kind, whatever `_kind` says; unset for a day that the calendar does not have.
  DateTime ToDateTime() const;
  operator DateTime() const { return ToDateTime(); }

 private:
  int _year = 1, _month = 1, _day = 1, _hour = 0, _minute = 0, _second = 0, _millisecond = 0;
  DateTimeKind _kind = DateTimeKind::Unspecified;
  FIELDS(_year, _month, _day, _hour, _minute, _second, _millisecond, _kind)
};

// A date as `LimitedTimeOffer` takes it, or in the short form of the device's locale; in UTC.
std::optional<DateTime> ParseOfferDate(std::string_view stored);

// The time in which something is for sale. Unless both dates can be read, it always is. A date is
// "2026-03-01", with or without " 18:30" or "T18:30:00Z"; one without a zone is the device's.
class LimitedTimeOffer {
 public:
  LimitedTimeOffer() = default;
  LimitedTimeOffer(std::string startDate, std::string endDate)
      : _startDate(std::move(startDate)), _endDate(std::move(endDate)) {}

  const std::string& StartDateStr() const { return _startDate; }
  const std::string& EndDateStr() const { return _endDate; }
  void SetStartDateStr(std::string text) { _startDate = std::move(text); }
  void SetEndDateStr(std::string text) { _endDate = std::move(text); }

  // In UTC.
  std::optional<DateTime> StartDate() const;
  std::optional<DateTime> EndDate() const;

  bool IsLimitedTimeOffer() const { return StartDate() && EndDate(); }
  // Negative after the end, zero without one.
  TimeSpan RemainingTime(DateTime serverTime = ServerClock::Now()) const;
  bool IsValid(DateTime serverTime = ServerClock::Now()) const;

 private:
  std::string _startDate, _endDate;
  FIELDS(_startDate, _endDate)
};

}  // namespace Utils
