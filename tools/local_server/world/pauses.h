// For events that pause between their editions.
#pragma once

#include "engine/world/world.h"
#include "local_server/world/calendar.h"

namespace LocalServer {

// Most tests are not about the day. For them each edition follows the last one at once.
struct Pauses {
  bool areSkipped = false;
};

inline Schedule WithPauses(const Schedule& schedule) {
  if (!Service<Pauses>().areSkipped || schedule.lasts == TimeSpan::Zero()) return schedule;
  return {.every = schedule.lasts, .offset = schedule.offset};
}

}  // namespace LocalServer
