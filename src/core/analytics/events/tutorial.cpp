/*
 * Records the step in its own funnel, then any twin.
 */
#include "core/analytics/events/tutorial.h"

void Analytics::Funnel34Step::operator()() const {
  LogEventNewTutorial_34(name);
  if (twin) (*twin)();
}
