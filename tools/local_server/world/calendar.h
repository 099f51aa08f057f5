// The one calendar. Content says how long something lasts and how often it comes, never when:
//
//   constexpr Schedule kWar{.every = Days(3.5), .lasts = Days(2)};   // Or from a content file.
//   if (const auto war = kWar.Running(call.now)) answer.Set("endDate", war->end);
//
// Every date follows from the server's clock, so nothing ever runs out.
#pragma once

#include <optional>
#include <vector>

#include "core/types/unique_id.h"
#include "engine/fields/fields.h"
#include "engine/time/date_time.h"

namespace LocalServer {

constexpr TimeSpan Minutes(double count) { return TimeSpan::FromMinutes(count); }
constexpr TimeSpan Hours(double count) { return TimeSpan::FromHours(count); }
constexpr TimeSpan Days(double count) { return TimeSpan::FromDays(count); }

// One edition of something that comes again and again.
struct Period {
  bool Contains(DateTime time) const { return start <= time && time < end; }
  // The id of this edition of the named thing. It is the same at every call, also after a restart.
  UniqueId Id(std::string_view name) const;
  // The index of the one among `count` things whose turn it is.
  size_t Turn(size_t count) const;
  // A seed for what is drawn once for each edition of the named thing.
  int Seed(std::string_view name) const { return Id(name).GetHashCode(); }

  // Editions are counted. State that belongs to one keeps this number, and is settled and cleared
  // by the first request that finds another.
  int64_t number = 0;
  DateTime start, end;
};

// Editions start on a Monday at 00:00 UTC plus `offset`, and then after each `every`.
struct Schedule {
  Period Numbered(int64_t number) const;
  // The edition that has started last. It may have ended.
  Period Latest(DateTime now) const;
  Period Next(DateTime now) const { return Numbered(Latest(now).number + 1); }
  // All editions that have ended, the oldest first.
  std::vector<Period> Ended(DateTime now) const;
  // None in the pause between two editions.
  std::optional<Period> Running(DateTime now) const;
  Period RunningOrNext(DateTime now) const { return Running(now).value_or(Next(now)); }

  TimeSpan every = Days(1);
  TimeSpan lasts;  // Zero means until the next edition starts.
  TimeSpan offset;
  FIELDS(every, lasts, offset)
};

inline constexpr Schedule kHourly{Hours(1)}, kDaily{Days(1)}, kWeekly{Days(7)};

}  // namespace LocalServer
