// Remaining times as the player reads them.
#pragma once

#include <string>

#include "core/fwd.h"
#include "engine/time/time_span.h"

namespace Utils {

// In the player's language; a service.
struct TimeUnits {
  std::string day = "d", hour = "h", minute = "m", second = "s";
};

// The standard text, in which a started second counts: "2d 5h" from a day up, else "05:07:09".
std::string SpecifiedTimeFormat(TimeSpan left);
// Its two halves, which count whole seconds only.
std::string FormatTimeSpanDay(TimeSpan left);
std::string FormatTimeSpanNotDay(TimeSpan left);

// Each place that shows a time has a name for its format; at present they all agree.
inline constexpr auto& FormatTimeSpan = SpecifiedTimeFormat;
inline constexpr auto& FormatTimeSpanWithLastZeroUnit = SpecifiedTimeFormat;
inline constexpr auto& FormatTimeSpanShorter = SpecifiedTimeFormat;
inline constexpr auto& FormatTimeSpanMinutes = SpecifiedTimeFormat;
inline constexpr auto& FormatTimeSpanShorterFixedSize = SpecifiedTimeFormat;
inline constexpr auto& FormatTimeSpanTemp = SpecifiedTimeFormat;
inline constexpr auto& FormatTimeSpanShorterTimeLeft = SpecifiedTimeFormat;
inline constexpr auto& FormatTimeSpanShortestTimeLeft = SpecifiedTimeFormat;

// "50:00:00"
std::string FormatTimeSpanWithoutDay(TimeSpan left);
// "07:09", or "05:07:09" from an hour up; a started second counts.
std::string FuelTimeSpanNotDay(TimeSpan left);
// These two are the same in every language.
// "45m", "3h"
std::string FormatTimeSpanCountDownShort(TimeSpan left);
// "45M", "3H", "2D"; never less than "1M".
std::string FormatTimeSpanCountDown(TimeSpan left);
// "59", "2:05"
std::string ConvertToTimer(float seconds);

}  // namespace Utils
