#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/types/unique_id.h"

namespace LocalServer {

class Transaction;

// The name as the server keeps it, of a player, a clan or a team. It is refused if others could not
// read it, or would take it for one of `taken`.
std::string AcceptName(std::string_view name, const std::vector<std::string>& taken);

// "Rookie48213": a new player's own, until he chooses a name.
std::string NameForRookie(Transaction& transaction, UniqueId player);

}  // namespace LocalServer
