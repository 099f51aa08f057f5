// The league's week.
#include "local_server/economy/ledger.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

// A client that finds this date in the past signs in again. It is moved on late, so that whatever
// settles the ended week still sees the old date.
void MoveLeagueReset(Ledger& ledger) {
  ledger.user.nextLeagueReset = kWeekly.Next(ledger.now).start;
}

const OnSignIn kMoveLeagueReset(MoveLeagueReset, 1);

}  // namespace
}  // namespace LocalServer
