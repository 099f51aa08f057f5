#pragma once

#include "local_server/battles.h"
#include "local_server/economy/ledger.h"

namespace LocalServer {

// Seats the player alone, with the bots of every stage that he has reached: the room learns from
// his client which of them he has chosen. Refuses when no campaign of this commander runs, and when
// the day's attempts are used up.
Seating SeatingForCampaign(Ledger& ledger, UniqueId commanderId);

}  // namespace LocalServer
