#pragma once

#include "local_server/players/ready_player.h"
#include "local_server/world/transaction.h"

namespace LocalServer {

// What every record starts from: the first tank, some money, cards and shells.
Json NewPlayerRecord(UniqueId id, UniqueId publicId);

// Makes a real player and runs the hooks for him. Without `ready` he is a new one, unless his id is
// that of a ready-made player.
void CreatePlayer(Transaction& transaction, UniqueId id, std::optional<ReadyPlayer> ready = {});
// The same, unless he exists.
void EnsurePlayer(Transaction& transaction, UniqueId id);

}  // namespace LocalServer
