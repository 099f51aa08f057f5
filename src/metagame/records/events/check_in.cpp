/*
 * Tells by the server's clock whether a check-in calendar is running.
 */
#include "metagame/records/events/check_in.h"

#include "core/server_clock.h"

namespace HandlerResponses {

bool CheckInEvent::Active() const {
  const DateTime now = ServerClock::Now();
  // The start belongs to the period, the end does not.
  return startDate <= now && now < endDate;
}

}  // namespace HandlerResponses
