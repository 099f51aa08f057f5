// The squads in which members of a clan go into a battle together. The servers call them parties.
#pragma once

#include "core/types/unique_id.h"

namespace LocalServer {

class Transaction;

// He and his clan mates are told. Without a party, nothing happens.
void LeaveParty(Transaction& transaction, UniqueId player);
// Shows his clan mates the party with his new name or flag.
void ShowToParty(Transaction& transaction, UniqueId player);

}  // namespace LocalServer
