// What a battle costs. The server takes it with the seat in a room, and the client when its tank
// appears there. Until the player drives it, he gets the entry back when he signs in, since his
// game may have died on its way to the battle; and when he searches again, or his seat is given up.
#pragma once

#include "local_server/economy/ledger.h"

namespace LocalServer {

void PayEntry(Ledger& ledger, const ModeData& mode);
// The same, and what the seating adds to it.
void PayForSeat(Ledger& ledger, const ModeData& mode, Seating& seating);
// A room has told whether the seat was used.
void SettleSeat(Ledger& ledger, const Bill& bill);

}  // namespace LocalServer
