#include "core/types/time_records.h"

#include "engine/base/error.h"
#include "engine/base/strings.h"

namespace Utils {

std::optional<DateTime> ParseOfferDate(std::string_view stored) {
  constexpr std::string_view kMidnight = "0000-00-00T00:00:00";
  constexpr size_t kDayLength = 10, kMinuteLength = 16;

  std::string text = Replace(Replace(Trim(stored), "/", "-"), " ", "T");
  if (text.size() == kDayLength || text.size() == kMinuteLength)
    text += kMidnight.substr(text.size());
  return DateTime::Parse(text, DateTimeKind::Local);
}

TimeSpanWrapper::TimeSpanWrapper(TimeSpan span)
    : _days(span.Days()),
      _hours(span.Hours()),
      _minutes(span.Minutes()),
      _seconds(span.Seconds()),
      _milliseconds(span.Milliseconds()) {}

TimeSpan TimeSpanWrapper::ToTimeSpan() const {
  return TimeSpan::FromDays(_days) + TimeSpan::FromHours(_hours) + TimeSpan::FromMinutes(_minutes) +
         TimeSpan::FromSeconds(_seconds) + TimeSpan::FromMilliseconds(_milliseconds);
}

DateTime DateTimeWrapper::ToDateTime() const {
  try {
    return DateTime(_year, _month, _day, _hour, _minute, _second, DateTimeKind::Unspecified) +
           TimeSpan::FromMilliseconds(_millisecond);
  } catch (const RangeError&) {
    return {};
  }
}

std::optional<DateTime> LimitedTimeOffer::StartDate() const { return ParseOfferDate(_startDate); }
std::optional<DateTime> LimitedTimeOffer::EndDate() const { return ParseOfferDate(_endDate); }

TimeSpan LimitedTimeOffer::RemainingTime(DateTime serverTime) const {
  return IsLimitedTimeOffer() ? *EndDate() - serverTime : TimeSpan::Zero();
}

bool LimitedTimeOffer::IsValid(DateTime serverTime) const {
  const std::optional<DateTime> start = StartDate(), end = EndDate();
  return !start || !end || (*start < serverTime && serverTime < *end);
}

}  // namespace Utils
