#pragma once

#include <string_view>

#include "core/timers/stopwatch.h"

namespace App {

// Writes to the log only while `isShowDebugLog` is set. It is not named `Log`, which would hide the
// log itself from all code in this namespace.
void DebugLog(std::string_view content);

inline void StartWatch(Stopwatch& watch) { watch.Start(); }
inline void StopWach(std::string_view diagnosticsName, Stopwatch* watch, bool isStop) {
  if (watch) watch->Report(diagnosticsName, isStop);
}

void LogErrorOnOff(bool active);

}  // namespace App
