/*
 * Turns stored durations and dates into the engine's time types and decides from them whether an
 * offer is running. An offer keeps only its two texts and parses them again on each question.
 * Parsing tries the year-first form and then the short form of the device's region; a text that
 * fits neither gives no date, which leaves the offer without a limit.
 */
#include "core/types/time_records.h"

#include <unicode/smpdtfmt.h>

#include "core/device/region.h"
#include "engine/base/error.h"
#include "engine/base/strings.h"

namespace Utils {
namespace {

// A date in the short form of the device's language and region, such as "3/1/2026 6:30 PM".
std::optional<DateTime> ParseShortDate(const std::string& stored) {
  const icu::Locale locale(ZRV::Region::Locale().c_str(), ZRV::Region::Id().c_str());
  const auto text = icu::UnicodeString::fromUTF8(stored);
  // The form with a time comes first; a date alone does not match it and is caught by the second
  // round.
  for (const auto time : {icu::DateFormat::kShort, icu::DateFormat::kNone}) {
    const std::unique_ptr<icu::DateFormat> made(
        icu::DateFormat::createDateTimeInstance(icu::DateFormat::kShort, time, locale));
    auto* format = dynamic_cast<icu::SimpleDateFormat*>(made.get());
    if (!format) continue;
    // People type a plain space before "PM".
    icu::UnicodeString pattern;
    format->applyPattern(format->toPattern(pattern).findAndReplace(u"\u202F", u" "));
    // Read as GMT, the milliseconds carry the clock digits exactly as typed. They are relabelled
    // as local time below and only then converted: 6:30 PM on a device two hours ahead of UTC
    // becomes 16:30 UTC.
    format->adoptTimeZone(icu::TimeZone::getGMT()->clone());
    // A lenient format would roll February 30 over into March instead of refusing it.
    format->setCalendarLenient(false);
    icu::ParsePosition end(0);
    const UDate date = format->parse(text, end);
    // An index of 0 means that nothing was parsed, a smaller one than the length that text was
    // left over.
    if (end.getIndex() == 0 || end.getIndex() < text.length()) continue;
    const DateTime local = DateTime::UnixEpoch() + TimeSpan::FromMilliseconds(date);
    return DateTime::FromTicks(local.Ticks(), DateTimeKind::Local).ToUtc();
  }
  return {};
}

}  // namespace

std::optional<DateTime> ParseOfferDate(std::string_view stored) {
  constexpr std::string_view kMidnight = "0000-00-00T00:00:00";
  constexpr size_t kDayLength = 10, kMinuteLength = 16;

  std::string text = Replace(Replace(Trim(stored), "/", "-"), " ", "T");
  if (text.empty()) return {};  // Making the formats of a region takes milliseconds.
  // Fills in the missing end: 10 characters gain "T00:00:00", and 16, as in "2026-03-01T18:30",
  // gain ":00".
  if (text.size() == kDayLength || text.size() == kMinuteLength)
    text += kMidnight.substr(text.size());
  if (const auto date = DateTime::Parse(text, DateTimeKind::Local)) return date;
  // Takes the stored text again, because the replacements above have changed its slashes and
  // spaces.
  return ParseShortDate(std::string(Trim(stored)));
}

TimeSpanWrapper::TimeSpanWrapper(TimeSpan span)
    : _days(span.Days()),
      _hours(span.Hours()),
      _minutes(span.Minutes()),
      _seconds(span.Seconds()),
      _milliseconds(span.Milliseconds()) {}

TimeSpan TimeSpanWrapper::ToTimeSpan() const {
  // The parts are simply added, so a stored 90 minutes counts as an hour and a half.
  return TimeSpan::FromDays(_days) + TimeSpan::FromHours(_hours) + TimeSpan::FromMinutes(_minutes) +
         TimeSpan::FromSeconds(_seconds) + TimeSpan::FromMilliseconds(_milliseconds);
}

DateTime DateTimeWrapper::ToDateTime() const {
  // A date such as February 30 makes the constructor throw, and the caller then gets a default
  // DateTime.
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
  // The check has parsed both dates, so the end can be dereferenced.
  return IsLimitedTimeOffer() ? *EndDate() - serverTime : TimeSpan::Zero();
}

bool LimitedTimeOffer::IsValid(DateTime serverTime) const {
  const std::optional<DateTime> start = StartDate(), end = EndDate();
  // One readable date alone sets no limit. Both ends are exclusive.
  return !start || !end || (*start < serverTime && serverTime < *end);
}

}  // namespace Utils
