// The squads in which members of a clan go into a battle together. The servers call them parties.
#pragma once

#include "core/types/unique_id.h"

namespace LocalServer {

class Transaction;

// Takes the player out of his squad, if he is in one, and tells him and his clan mates.
void LeaveSquad(Transaction& transaction, UniqueId player);
// Shows the player's clan mates his squad again, after he has changed his name or flag.
void ShowToSquad(Transaction& transaction, UniqueId player);

}  // namespace LocalServer
