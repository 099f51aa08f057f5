// What a bounty war has beside a championship: tanks that it lends, a store of its own, and battles
// that count twice.
#pragma once

#include "local_server/economy/battle_end.h"
#include "local_server/features/championships/championships.h"

namespace LocalServer {

// The key of a player's entry in what he fights for.
inline constexpr std::string_view kEntryStake = "championshipEntry";

// Adds the store, the loadout and the last ranking to the record of a bounty war.
void AddBountyWar(Transaction& transaction, UniqueId player, const Edition& edition,
                  HandlerResponses::Championship& record);
// The player goes to a battle with what the war lends him, and pays if it counts twice.
void LendTo(Transaction& transaction, const Seat& seat, Seating& seating);

}  // namespace LocalServer
