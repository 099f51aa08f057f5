/*
 * Places a moment in the weekly war timetable by building both cycle starts from that week's
 * Monday and comparing the moment with them. The first cycle runs until the second starts, and the
 * second until the first comes round again a week later.
 */
#include "data/clans/clan_war_week.h"

#include <array>

std::span<const ClanWarPeriod> ClanWarPeriods() {
  static constexpr std::array kPeriods{ClanWarPeriod{1, 0, 24, 48}, ClanWarPeriod{4, 12, 24, 48}};
  return kPeriods;
}

ClanWarWeek ClanWarWeek::At(DateTime now, std::span<const ClanWarPeriod> periods) {
  ClanWarWeek week;
  // Both cycles are needed; with fewer, the default week is returned, in Participation and in no
  // cycle.
  if (periods.size() < 2) return week;
  // Turns a week that starts with Sunday as 0 into days since Monday: Sunday gives (0 + 6) % 7 =
  // 6, Monday 0.
  const int daysSinceMonday = (static_cast<int>(now.DayOfWeek()) + 6) % 7;
  const DateTime monday = now.Date().AddDays(-daysSinceMonday);
  const auto startOf = [&](const ClanWarPeriod& period) {
    return monday.AddDays(period.startWeekDay - 1).AddHours(period.startHour);
  };
  const DateTime one = startOf(periods[0]), two = startOf(periods[1]);
  week.inCycleOne = one <= now && now < two;
  week.inCycleTwo = !week.inCycleOne && two <= now && now < one.AddDays(7);
  const ClanWarPeriod& period = periods[week.inCycleOne ? 0 : 1];
  week.start = startOf(period);
  week.warStart = week.start.AddHours(period.definitionDuration);
  week.resultsStart = week.warStart.AddHours(period.battleDuration);
  week.nextParticipation = week.inCycleOne ? two : now < one ? one : one.AddDays(7);
  // By the built-in periods, Thursday 06:00 is still in cycle one but past its 24 + 48 hours, so
  // it is InSettlement.
  week.stage = now < week.warStart       ? ClanWarStage::Participation
               : now < week.resultsStart ? ClanWarStage::InBattle
                                         : ClanWarStage::InSettlement;
  return week;
}
