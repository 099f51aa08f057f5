#pragma once

#include <chrono>
#include <optional>
#include <string_view>

#include "core/fwd.h"
#include "engine/base/log.h"

// Measures how long work takes on the machine, for the log. The world's clocks do not move it.
class Stopwatch {
 public:
  void Start() {
    if (!_startedAt) _startedAt = Clock::now();
  }
  // Logs the time since the start. With `stop`, the next start counts from zero again.
  void Report(std::string_view name, bool stop) {
    const auto elapsed = _startedAt ? Clock::now() - *_startedAt : Clock::duration();
    Log::Debug("<color=#00ff00>{}(耗时):{}ms</color>", name,
               elapsed / std::chrono::milliseconds(1));
    if (stop) _startedAt.reset();
  }

 private:
  using Clock = std::chrono::steady_clock;
  std::optional<Clock::time_point> _startedAt;
};
