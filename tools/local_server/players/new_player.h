#pragma once

#include "local_server/players/ready_player.h"
#include "local_server/world/transaction.h"

namespace LocalServer {

// What every record starts from: the first tank, some money, cards and shells.
Json NewPlayerRecord(UniqueId id, UniqueId publicId);

// Creates a real player and runs the hooks. Without `ready` the player starts from the beginning,
// unless the id is that of a ready-made player. A record without an id is completed: the new player
// keeps its members.
void CreatePlayer(Transaction& transaction, UniqueId id, std::optional<ReadyPlayer> ready = {});
// Creates the player if there is none with this id yet.
void EnsurePlayer(Transaction& transaction, UniqueId id);

}  // namespace LocalServer
