#include "metagame/records/events/pve.h"

#include "core/server_clock.h"

namespace HandlerResponses::Pve {

bool PveEvent::isActive() const {
  const DateTime now = ServerClock::Now();
  return now >= startDate && now < endDate;
}

}  // namespace HandlerResponses::Pve
