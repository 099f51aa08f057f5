/*
 * Computes the time left until a tournament may be played free again.
 */
#include "metagame/records/competition/tournament.h"

#include "core/server_clock.h"

namespace HandlerResponses {

TimeSpan UserTournament::TimeUntilNextFree(TimeSpan freeWaitTime) const {
  // Without an earlier free game there is nothing to wait for.
  if (!lastFreeTournamentPlayedDate) return TimeSpan::Zero();
  return *lastFreeTournamentPlayedDate + freeWaitTime - ServerClock::Now();
}

}  // namespace HandlerResponses
