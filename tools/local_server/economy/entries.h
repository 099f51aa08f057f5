// The entry fee of a battle. The server takes it when it reserves a seat in a room; the client
// takes it when its tank appears there. Until the player begins to drive, he gets the fee back when
// he signs in (his game may have crashed on the way to the battle), when he searches again, and
// when his seat is given up. After that he only gets it back if the server has stopped during the
// battle.
#pragma once

#include "local_server/economy/ledger.h"
#include "local_server/world/hooks.h"
#include "metagame/records/competition/battle_history.h"

namespace LocalServer {

struct Bill;
struct Seating;

// Adds the energy that has come back by itself since the record was written.
void Recharge(Ledger& ledger);
// A reward has brought more energy than there is room for.
using OnEnergyLeft = Hook<struct EnergyLeftTag, Ledger&, int>;

void PayEntry(Ledger& ledger, const ModeData& mode);
// Takes the fee and everything that the seating adds to it.
void PayForSeat(Ledger& ledger, const ModeData& mode, Seating& seating);
// Called when the room has told whether the seat was used.
void SettleSeat(Ledger& ledger, const Bill& bill);
// What the player has paid for his last battle, if he has it back.
std::optional<HandlerResponses::ReturnedEntry> LastReturnedEntry(Ledger& ledger);

}  // namespace LocalServer
