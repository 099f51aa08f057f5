/*
 * Turns remaining times into text for the player. SpecifiedTimeFormat and FuelTimeSpanNotDay push
 * a started second up before they split the span; the other span formats take it as given. The
 * clock forms pass through NotNegative first, so an overdue time reads as zero.
 */
#include "core/text/time_texts.h"

#include "engine/world/world.h"

namespace Utils {
namespace {

// One millisecond short of a second: 4.2 s becomes 5.199 and shows 5, while exactly 4 s becomes
// 4.999 and still shows 4.
constexpr TimeSpan kStartedSecond = TimeSpan::FromMilliseconds(999);

TimeSpan NotNegative(TimeSpan span) { return std::max(span, TimeSpan::Zero()); }

std::string ClockText(int hours, TimeSpan span) {
  return fmt::format("{:02}:{:02}:{:02}", hours, span.Minutes(), span.Seconds());
}

}  // namespace

std::string SpecifiedTimeFormat(TimeSpan left) {
  left += kStartedSecond;
  return left.Days() >= 1 ? FormatTimeSpanDay(left) : FormatTimeSpanNotDay(left);
}

std::string FormatTimeSpanDay(TimeSpan left) {
  const TimeUnits& units = Service<TimeUnits>();
  return fmt::format("{}{} {}{}", left.Days(), units.day, left.Hours(), units.hour);
}

std::string FormatTimeSpanNotDay(TimeSpan left) {
  left = NotNegative(left);
  // Whole days are dropped here: 50 hours would read 02:00:00.
  return ClockText(left.Hours(), left);
}

std::string FormatTimeSpanWithoutDay(TimeSpan left) {
  left = NotNegative(left);
  return ClockText(left.Days() * 24 + left.Hours(), left);
}

std::string FuelTimeSpanNotDay(TimeSpan left) {
  left = NotNegative(left + kStartedSecond);
  if (left.TotalHours() >= 1) return ClockText(left.Hours(), left);
  return fmt::format("{:02}:{:02}", left.Minutes(), left.Seconds());
}

std::string FormatTimeSpanCountDownShort(TimeSpan left) {
  // Exactly 60 minutes still reads 60m; beyond that hours are rounded, so 90 minutes gives 2h.
  if (left.TotalMinutes() <= 60) return fmt::format("{}m", TruncateToInt(left.TotalMinutes()));
  return fmt::format("{}h", std::llround(left.TotalHours()));
}

std::string FormatTimeSpanCountDown(TimeSpan left) {
  if (left.TotalDays() >= 1) return fmt::format("{}D", std::llround(left.TotalDays()));
  if (left.TotalHours() > 1) return fmt::format("{}H", std::llround(left.TotalHours()));
  return fmt::format("{}M", std::max(1, TruncateToInt(left.TotalMinutes())));
}

std::string ConvertToTimer(float seconds) {
  const int minutes = TruncateToInt(seconds / 60), rest = TruncateToInt(seconds) % 60;
  return minutes < 1 ? std::to_string(rest) : fmt::format("{}:{:02}", minutes, rest);
}

}  // namespace Utils
