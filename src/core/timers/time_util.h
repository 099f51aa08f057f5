// Small questions about dates, and events that follow the device's own clock.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/app/singleton.h"
#include "engine/time/date_time.h"

namespace TimeUtil {

DateTime Now();  // The device's local time.

// 00:00 of that calendar day, some days later.
DateTime Midnight(DateTime date, int addDays = 0);
DateTime MidnightFromToday(int addDays = 0);

// Both ends belong to an interval.
bool IsInside(DateTime date, DateTime min, DateTime max);
bool IsCollapsed(DateTime aStart, DateTime aEnd, DateTime bStart, DateTime bEnd);
bool IsCollapsedAny(DateTime start, DateTime end, const std::vector<DateTime>& startList,
                    const std::vector<DateTime>& endList);

// A number like 20260131. The minimum date for any other.
DateTime ParseIntToDateTime(int date);
int64_t ToEpochSeconds(DateTime timestamp);
DateTime FromEpochSeconds(int64_t totalSeconds);
int64_t GetEpochTimestamp();

// "05m 09s". The hours go on counting beyond a day.
std::string ToTimeString(TimeSpan time);

// Calls `each` with the number, and then in every second with the next lower one down to 1. It
// counts in game time unless `ignoreTimeScale`.
RoutineHandle CountDown(Component& owner, int countTime, bool ignoreTimeScale,
                        std::function<void(int)> each, std::function<void()> done = {});

// Raised when the device's hour or weekday has changed, and in every second.
Event<>& IntervalHour();
Event<>& IntervalDay();
Event<>& IntervalRemainTime();

}  // namespace TimeUtil
