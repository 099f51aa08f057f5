#include "metagame/records/parties/team_metadata.h"

TeamTime TeamPeriods::StartingOn(DateTime day) const {
  const DateTime start = day.Date().AddHours(startHours).AddMinutes(startMinutes);
  return {start, start.AddMinutes(battleDuration)};
}

std::optional<TeamTime> TeamPeriods::OpenAt(DateTime now) const {
  for (const DateTime day : {now, now.AddDays(-1)}) {
    const TeamTime time = StartingOn(day);
    if (time.startTime <= now && now < time.endTime) return time;
  }
  return std::nullopt;
}
