/*
 * Collects frame times over an interval, logs them with the memory figures and the gameplay flag,
 * then starts again with fresh counters.
 */
#include "core/analytics/game_monitor.h"

#include <unistd.h>

#include <fstream>

#include "core/text/format.h"
#include "engine/device/device.h"

namespace ZRV::Modules {
namespace {

using ::Analytics::Params;

struct FrameTimes {
  void Count(double seconds) {
    // Keeps shortest above zero, since FrameRates divides by it.
    if (seconds <= 0) return;
    shortest = frames == 0 ? seconds : std::min(shortest, seconds);
    longest = std::max(longest, seconds);
    total += seconds;
    ++frames;
  }

  int frames = 0;
  double total = 0, shortest = 0, longest = 0;
};

// Needs at least one counted frame. With 7200 frames in 120 seconds fps is 60, and a longest frame
// of 0.05 seconds gives a minFps of 20.
Params FrameRates(const FrameTimes& times) {
  return {{"fps", RoundToInt(times.frames / times.total)},
          {"maxFps", RoundToInt(1 / times.shortest)},
          {"minFps", RoundToInt(1 / times.longest)}};
}

// The file counts in pages, resident ones second; if it can't be read, the result is 0.
double ResidentBytes() {
  double mappedPages = 0, residentPages = 0;
  std::ifstream("/proc/self/statm") >> mappedPages >> residentPages;
  return residentPages * sysconf(_SC_PAGESIZE);
}

Params MemoryUse() {
  const double used = ResidentBytes();
  // At least 1 megabyte, so MemoryUse never divides by zero.
  const double total = std::max(Service<Device>().memoryMegabytes, 1) * 1024.0 * 1024;
  return {{"mem", fmt::format("{:.2f}", 100 * used / total)},
          {"memAlloc", FormatInvariant("{0:N2}", used)},
          {"memTotal", FormatInvariant("{0:N2}", total)}};
}

}  // namespace

Routine GameMonitor::PerformanceReporter(Monitor monitor) {
  while (true) {
    FrameTimes times;
    while (times.total < kReportSeconds) {
      co_await NextFrame{};
      times.Count(Time::UnscaledDeltaTime());
    }
    Params report = FrameRates(times);
    report.Add(MemoryUse());
    // The flag as it stands when the interval ends.
    report.Set("isGameplay", _isGameplay);
    monitor.LogEvent("performanceReport", std::move(report));
  }
}

}  // namespace ZRV::Modules
