/*
 * Answers date questions and runs two coroutines. ClockWatch reads the local time after each real
 * second and raises the events that the Interval functions hand out; CountDownTask does the
 * counting for CountDown, on the component that the caller names. The date functions keep no state
 * of their own.
 */
#include "core/timers/time_util.h"

#include "core/device/app_date_time.h"

namespace {

class ClockWatch final : public Framework::AutoCreateManager<ClockWatch> {
 public:
  Event<> hour, day, second;

 private:
  void OnStart() override { Start(Watch()); }

  Routine Watch() {
    DateTime last = TimeUtil::Now();
    for (;;) {
      co_await RealSeconds{1};
      const DateTime now = TimeUtil::Now(), before = std::exchange(last, now);
      second.Raise();
      // Compares parts of two readings, not the time between them: a jump from 14:10 to 16:00
      // raises hour once, and one of exactly a week raises neither event.
      if (now.Hour() != before.Hour()) hour.Raise();
      if (now.DayOfWeek() != before.DayOfWeek()) day.Raise();
    }
  }
};

// Takes the callbacks by value because the coroutine lives on after the call that made it. With 3,
// `each` gets 3, 2 and 1, and `done` follows a second after the 1; with 0 or less `done` comes
// without a wait. `each` must be set for a positive count, `done` may be empty.
Routine CountDownTask(int countTime, bool ignoreTimeScale, std::function<void(int)> each,
                      std::function<void()> done) {
  for (int left = countTime; left > 0; --left) {
    each(left);
    if (ignoreTimeScale) {
      co_await RealSeconds{1};
    } else {
      co_await Seconds{1};
    }
  }
  if (done) done();
}

}  // namespace

DateTime TimeUtil::Now() { return ZRV::AppDateTime::UtcNow().ToLocal(); }
DateTime TimeUtil::Midnight(DateTime date, int addDays) { return date.Date().AddDays(addDays); }
DateTime TimeUtil::MidnightFromToday(int addDays) { return Midnight(Now(), addDays); }

bool TimeUtil::IsInside(DateTime date, DateTime min, DateTime max) {
  return min <= date && date <= max;
}

bool TimeUtil::IsCollapsed(DateTime aStart, DateTime aEnd, DateTime bStart, DateTime bEnd) {
  // The second line is for an interval b that encloses a: 9 to 13 has neither end within 10 to 12.
  // As ends count, intervals that only touch collapse too.
  return IsInside(bStart, aStart, aEnd) || IsInside(bEnd, aStart, aEnd) ||
         IsInside(aStart, bStart, bEnd) || IsInside(aEnd, bStart, bEnd);
}

bool TimeUtil::IsCollapsedAny(DateTime start, DateTime end, const std::vector<DateTime>& startList,
                              const std::vector<DateTime>& endList) {
  // Starts and ends pair up by index; what the longer list has beyond the shorter is ignored.
  for (size_t i = 0; i < std::min(startList.size(), endList.size()); ++i) {
    if (IsCollapsed(start, end, startList[i], endList[i])) return true;
  }
  return false;
}

DateTime TimeUtil::ParseIntToDateTime(int date) {
  const int year = date / 10'000, month = date / 100 % 100, day = date % 100;
  // Year and month are tested first, so DaysInMonth only gets a month that exists. 20260230 splits
  // into 2026, 2 and 30 and fails on the day.
  const bool exists = year >= 1000 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 &&
                      day <= DateTime::DaysInMonth(year, month);
  return exists ? DateTime(year, month, day) : DateTime::Min();
}

int64_t TimeUtil::ToEpochSeconds(DateTime timestamp) {
  // The cast alone would cut toward zero; with the floor, half a second before 1970 gives -1, not
  // 0.
  return static_cast<int64_t>(std::floor((timestamp - DateTime::UnixEpoch()).TotalSeconds()));
}
DateTime TimeUtil::FromEpochSeconds(int64_t totalSeconds) {
  return DateTime::UnixEpoch().AddSeconds(static_cast<double>(totalSeconds));
}
int64_t TimeUtil::GetEpochTimestamp() { return ToEpochSeconds(ZRV::AppDateTime::UtcNow()); }

std::string TimeUtil::ToTimeString(TimeSpan time) {
  const auto total = static_cast<int64_t>(std::max(time.TotalSeconds(), 0.0));
  const int64_t hours = total / 3600, minutes = total / 60 % 60, seconds = total % 60;
  std::string text;
  if (hours > 0) text += fmt::format("{:02}h ", hours);
  // A zero between two units is kept: 3605 s gives "01h 00m 05s", but 3600 s just "01h". From a
  // day up all three show, as in "24h 00m 00s".
  if (minutes > 0 || hours >= 24 || (hours > 0 && seconds > 0))
    text += fmt::format("{:02}m ", minutes);
  if (seconds > 0 || total == 0 || hours >= 24) text += fmt::format("{:02}s ", seconds);
  // At least one part is there, since a total of 0 writes the seconds, so this drops a trailing
  // space.
  text.pop_back();
  return text;
}

RoutineHandle TimeUtil::CountDown(Component& owner, int countTime, bool ignoreTimeScale,
                                  std::function<void(int)> each, std::function<void()> done) {
  return owner.Start(CountDownTask(countTime, ignoreTimeScale, std::move(each), std::move(done)));
}

Event<>& TimeUtil::IntervalHour() { return ClockWatch::Instance()->hour; }
Event<>& TimeUtil::IntervalDay() { return ClockWatch::Instance()->day; }
Event<>& TimeUtil::IntervalRemainTime() { return ClockWatch::Instance()->second; }
