#pragma once

#include "local_server/economy/ledger.h"

namespace LocalServer {

// Takes one of the player's battles of the day. Refuses when none is left.
void SpendWarBattle(Ledger& ledger);

}  // namespace LocalServer
