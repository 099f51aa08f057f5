#pragma once

#include "core/fwd.h"
#include "engine/json/json.h"

struct Catalogue;

namespace LocalServer {

// What every player's record starts from: the first tank, some money, cards and shells, and the
// tutorials behind him, so that he goes straight to the garage.
Json NewPlayerRecord(const Catalogue& catalogue);

}  // namespace LocalServer
