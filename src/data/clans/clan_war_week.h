// The two clan wars of a week. Nothing of this is stored: it follows from the server's clock.
#pragma once

#include <span>

#include "engine/time/date_time.h"

enum class ClanWarStage { Participation, InBattle, InSettlement };

// When a war's cycle starts, and how long its first two stages last, in hours.
struct ClanWarPeriod {
  int startWeekDay = 1;  // From Monday, which is 1.
  int startHour = 0, definitionDuration = 0, battleDuration = 0;
};
std::span<const ClanWarPeriod> ClanWarPeriods();

// Where a moment lies in its week.
struct ClanWarWeek {
  static ClanWarWeek At(DateTime now, std::span<const ClanWarPeriod> periods = ClanWarPeriods());

  ClanWarStage stage = ClanWarStage::Participation;
  bool inCycleOne = false, inCycleTwo = false;
  // When its three stages start: of the cycle that is running, or else of the second one.
  DateTime start, warStart, resultsStart;
  // When clans can next sign up.
  DateTime nextParticipation;
};
