/*
 * Turns tick counts into calendar dates, zones and text, and back. The chrono calendar counts days
 * from 1970 and ticks start at year 1, so kDaysBeforeEpoch links the two. Parse reads through a
 * DigitReader that remembers a failure, so the fields are judged once at the end. ToString relies
 * on Format, and JSON uses the text of ToString and Parse.
 */
#include "engine/time/date_time.h"

#include <chrono>
#include <ctime>

#include "engine/base/error.h"
#include "engine/fields/mapping.h"
#include "engine/time/digit_reader.h"

namespace engine {
namespace {

namespace chrono = std::chrono;

// This is 719162, the days from 0001-01-01 to 1970-01-01.
constexpr int64_t kDaysBeforeEpoch = DateTime::UnixEpoch().Ticks() / TimeSpan::kTicksPerDay;

chrono::year_month_day CalendarDay(DateTime date) {
  return chrono::sys_days(chrono::days(date.Ticks() / TimeSpan::kTicksPerDay - kDaysBeforeEpoch));
}

// The month is checked before DaysInMonth is asked, which needs a real one. 2024-02-29 passes,
// 2023-02-29 does not.
bool IsDay(int year, int month, int day) {
  return year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 &&
         day <= DateTime::DaysInMonth(year, month);
}

// The offset holds for that moment, summer time included, and is positive east of Greenwich. The
// argument's ticks are taken as UTC whatever its kind.
TimeSpan ZoneOffsetAt(DateTime utc) {
  const std::time_t seconds = (utc - DateTime::UnixEpoch()).Ticks() / TimeSpan::kTicksPerSecond;
  std::tm local{};
  localtime_r(&seconds, &local);
  return TimeSpan::FromSeconds(local.tm_gmtoff);
}

// The end of the text gives nullopt, which Parse tells apart from Z. The colon is optional: -03:30
// and -0330 mean the same.
std::optional<TimeSpan> ReadZone(DigitReader& in) {
  if (in.AtEnd()) return std::nullopt;
  if (in.Accept('Z')) return TimeSpan::Zero();
  const bool west = in.Accept('-');
  if (!west) in.Expect('+');
  TimeSpan offset = TimeSpan::FromHours(in.Number(2, 2, 14));
  in.Accept(':');
  offset += TimeSpan::FromMinutes(in.Number(2, 2, 59));
  return west ? -offset : offset;
}

// What a run of one letter in a pattern stands for.
std::string FormatRun(const DateTime& date, std::string_view run) {
  auto padded = [&](int value) { return fmt::format("{:0{}}", value, run.size()); };
  switch (run.front()) {
    case 'y':
      return padded(run.size() <= 2 ? date.Year() % 100 : date.Year());
    case 'M':
      return padded(date.Month());
    case 'd':
      return padded(date.Day());
    case 'H':
      return padded(date.Hour());
    case 'm':
      return padded(date.Minute());
    case 's':
      return padded(date.Second());
    case 'f':
      // The fraction is cut, not rounded: 0.9876543 s gives 987 for fff.
      return fmt::format("{:07}", date.Ticks() % TimeSpan::kTicksPerSecond).substr(0, run.size());
    default:
      return std::string(run);
  }
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second,
                   DateTimeKind kind) {
  if (!IsDay(year, month, day))
    throw RangeError(fmt::format("No such day: {}-{}-{}", year, month, day));
  // The time of day is not checked but added as seconds, so hour 24 gives midnight of the next
  // day.
  const chrono::sys_days days = chrono::year(year) / month / day;
  *this =
      FromTicks((days.time_since_epoch().count() + kDaysBeforeEpoch) * TimeSpan::kTicksPerDay, kind)
          .AddSeconds(hour * 3600.0 + minute * 60.0 + second);
}

int DateTime::DaysInMonth(int year, int month) {
  return static_cast<unsigned>((chrono::year(year) / month / chrono::last).day());
}

int DateTime::Year() const { return static_cast<int>(CalendarDay(*this).year()); }
int DateTime::Month() const { return static_cast<unsigned>(CalendarDay(*this).month()); }
int DateTime::Day() const { return static_cast<unsigned>(CalendarDay(*this).day()); }

DayOfWeek DateTime::DayOfWeek() const {
  // Day 0 was a Monday, hence the 1. For 1970-01-01 this is 719163 % 7 = 4, a Thursday.
  return static_cast<engine::DayOfWeek>((_ticks / TimeSpan::kTicksPerDay + 1) % 7);
}

DateTime DateTime::ToUtc() const {
  if (_kind == DateTimeKind::Utc || !IsSet()) return FromTicks(_ticks);
  // The offset depends on the UTC moment being sought, so a first guess finds it. If a zone goes
  // from +1 to +2 at 01:00 UTC, local 01:30 is first taken as UTC, where +2 applies, which leads
  // to 23:30. The offset there is +1, and the answer is 00:30.
  return FromTicks(_ticks) - ZoneOffsetAt(*this - ZoneOffsetAt(*this));
}

DateTime DateTime::ToLocal() const {
  const DateTime local = FromTicks(_ticks, DateTimeKind::Local);
  return _kind == DateTimeKind::Local || !IsSet() ? local : local + ZoneOffsetAt(*this);
}

std::optional<DateTime> DateTime::Parse(std::string_view text, DateTimeKind zoneless) {
  DigitReader in(text);
  auto field = [&](char before, int max) {
    in.Expect(before);
    return in.Number(2, 2, max);
  };
  const int year = in.Number(4, 4, 9999), month = field('-', 12), day = field('-', 31);
  const int hour = field('T', 23), minute = field(':', 59), second = field(':', 59);
  const TimeSpan fraction = TimeSpan::FromTicks(in.Fraction());
  const std::optional<TimeSpan> offset = ReadZone(in);
  // The day is checked here because the constructor would throw for 2023-02-30.
  if (!in.ReadAll() || !IsDay(year, month, day)) return std::nullopt;
  const DateTime date = DateTime(year, month, day, hour, minute, second) + fraction;
  // 12:30+02:00 becomes 10:30 UTC.
  return offset ? date - *offset : FromTicks(date._ticks, zoneless).ToUtc();
}

std::string DateTime::ToString() const {
  std::string text =
      (_kind == DateTimeKind::Local ? ToUtc() : *this).Format("yyyy-MM-ddTHH:mm:ss.fffffff");
  // Seven digits of fraction stand at the end, so the zeros stop at the point at the latest:
  // 30.5000000 becomes 30.5. If only the point is left, it goes too.
  text.erase(text.find_last_not_of('0') + 1);
  if (text.ends_with('.')) text.pop_back();
  return text + 'Z';
}

std::string DateTime::Format(std::string_view pattern) const {
  std::string text;
  while (!pattern.empty()) {
    // yyyy-MM splits into yyyy, - and MM. For the last run the search finds nothing, and substr
    // takes the rest.
    const std::string_view run = pattern.substr(0, pattern.find_first_not_of(pattern.front()));
    text += FormatRun(*this, run);
    pattern.remove_prefix(run.size());
  }
  return text;
}

void DateTime::ReadJson(const Json& json, Reading& reading) {
  const std::optional<DateTime> date = Parse(json.AsString());
  if (!date) return reading.Mismatch("a date like 2024-05-01T12:30:00Z", json);
  *this = *date;
}

Json DateTime::ToJson() const { return ToString(); }

}  // namespace engine
