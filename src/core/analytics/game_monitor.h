#pragma once

#include "core/analytics/monitor.h"
#include "core/app/singleton.h"

namespace ZRV::Modules {

// Can report the frame rate and the use of memory. The game does not start the reporter, so by
// itself it records nothing.
class GameMonitor final : public AutoCreateManager<GameMonitor> {
 public:
  static constexpr double kReportSeconds = 120;

  static void Initialize() {}
  static void InitializeGameMonitor() {}
  static void MarkGameAsInitialized() {}

  bool IsGameplay() const { return _isGameplay; }
  void SetIsGameplay(bool isGameplay) { _isGameplay = isGameplay; }

  // Sends a "performanceReport" about each interval. It never ends.
  Routine PerformanceReporter(Monitor monitor);

 private:
  bool _isGameplay = false;
};

}  // namespace ZRV::Modules
