/*
 * Sends an incident to the native monitor as flat texts; while nothing listens there, it returns
 * before any copying.
 */
#include "core/analytics/monitor.h"

#include "core/analytics/services/services.h"
#include "engine/world/world.h"

using namespace Analytics;

namespace {

// Made, and so started, at the first event.
struct StartedMonitor {
  StartedMonitor() { Service<NativeMonitor>().Start(); }
};

}  // namespace

void ZRV::Modules::Monitor::LogEvent(std::string_view eventId, Params parameters) const {
  if (!Service<NativeMonitor>().Listens()) return;
  Params all = _defaultParameters;
  all.Add(std::move(parameters));
  // Runs after the merge, so that the defaults are covered as well.
  all.HidePrivateId();
  Service<StartedMonitor>();
  Service<NativeMonitor>().Send(fmt::format("{}.{}", _id, eventId), all.FilledTexts());
}
