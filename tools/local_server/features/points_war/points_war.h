#pragma once

#include "local_server/battles.h"
#include "local_server/economy/ledger.h"

namespace LocalServer {

// Takes one of the player's battles of the day, which comes back with an unused seat. Refuses when
// none is left.
Seating SeatingForWarBattle(Ledger& ledger);

}  // namespace LocalServer
