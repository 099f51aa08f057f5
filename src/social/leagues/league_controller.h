#pragma once

#include "app/managers.h"
#include "engine/time/clock.h"
#include "engine/time/date_time.h"
#include "profile/fwd.h"

// Notices that the league's week has ended. It then has the profile rebuilt, and reports where the
// player has finished and where he stands now.
class LeagueController final : public Component {
 public:
  // Negative once the week has ended.
  static TimeSpan TimeToNextReset();

 private:
  static constexpr double kFirstPause = 60, kLongestPause = 15 * 60;

  void OnCreated() override;
  void OnFrame() override;
  void Report(const User::LocalProfile& profile);
  Routine ShowReport();

  // The last reset that has been handled. If the server still sends the same date, it is asked
  // again after longer and longer pauses.
  DateTime _seenReset;
  RealTime _nextTry;
  double _pause = 0;
  RoutineHandle _report;
};
