/*
 * Keeps one start time per metric name in a shared map. Starting adds an entry, cancelling erases
 * it, and ending erases it and logs the elapsed time. The named operations are thin wrappers over
 * the custom ones.
 */
#include "core/analytics/quality_timers.h"

#include "core/analytics/module.h"
#include "engine/base/ordered_map.h"
#include "engine/world/world.h"

namespace ZRV::Modules::GameQualityAnalytics {
namespace {

constexpr const char* kStartup = "Startup";
constexpr const char* kMatchmakeSuccess = "MatchmakeSuccess";
constexpr const char* kMatchmakeCancel = "MatchmakeCancel";
constexpr const char* kGameLoad = "GameLoad";

struct Timers {
  // The members are initialized before this body runs, so the start-up time includes the making of
  // the loggers.
  Timers() { Analytics::Initialize(); }

  OrderedMap<std::string, RealTime> starts{{kStartup, Time::Real()}};
};

}  // namespace

void Initialize() { Service<Timers>(); }
void EndStartupLoading() { EndCustomMetric(kStartup); }

void StartMatchmaking() {
  // The outcome is still unknown, so both timers start; whichever way the search ends, one is
  // logged and the other dropped.
  StartCustomMetric(kMatchmakeSuccess);
  StartCustomMetric(kMatchmakeCancel);
}

void EndMatchmaking() {
  EndCustomMetric(kMatchmakeSuccess);
  CancelCustomMetric(kMatchmakeCancel);
}

void CancelMatchmaking() {
  CancelCustomMetric(kMatchmakeSuccess);
  EndCustomMetric(kMatchmakeCancel);
}

void StartGameLoading() { StartCustomMetric(kGameLoad); }
void EndGameLoading() { EndCustomMetric(kGameLoad); }

void StartCustomMetric(std::string_view name) {
  auto& starts = Service<Timers>().starts;
  const std::string key(name);
  if (!starts.contains(key)) starts[key] = Time::Real();
}

void CancelCustomMetric(std::string_view name) {
  Service<Timers>().starts.erase(std::string(name));
}

void EndCustomMetric(std::string_view name) {
  const RealTime* start = Service<Timers>().starts.Find(std::string(name));
  if (!start) return;
  // Computed before the cancel below, which erases the entry that start points to. Fractions are
  // cut off: 1.2347 seconds give 1234.
  const int64_t elapsed = TruncateToInt<int64_t>((Time::Real() - *start) * 1000);
  CancelCustomMetric(name);
  Analytics::LogEvent(fmt::format("ZRVMonitor_{}", name), {{"elapsedTime", elapsed}});
}

}  // namespace ZRV::Modules::GameQualityAnalytics
