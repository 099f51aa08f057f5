#include "core/analytics/events/tutorial.h"

void Analytics::Step34::operator()() const {
  LogEventNewTutorial_34(name);
  if (twin) (*twin)();
}
