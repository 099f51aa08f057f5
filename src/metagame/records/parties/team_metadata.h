#pragma once

#include "engine/time/date_time.h"
#include "metagame/records/record.h"

struct TeamTime {
  DateTime startTime, endTime;
};

// A time of day, in the server's time, at which team battles open.
struct TeamPeriods {
  int startHours = 0, startMinutes = 0;
  int battleDuration = 0;  // Minutes.
  FIELDS(startHours, startMinutes, battleDuration)

  TeamTime StartingOn(DateTime day) const;
  // None while it is closed. It may run past midnight.
  std::optional<TeamTime> OpenAt(DateTime now) const;
};

struct TeamMetadata {
  bool enabled = false;
  int teamExpire = 0, lobbyBlackListExpire = 0, rankDuration = 0, maxExchangeTokenNum = 0;
  std::optional<std::vector<TeamPeriods>> periods;
  FIELDS(enabled, teamExpire, lobbyBlackListExpire, rankDuration, maxExchangeTokenNum, periods)
};
