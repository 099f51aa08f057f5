#pragma once

#include "core/fwd.h"
#include "engine/json/json.h"

namespace LocalServer {

// What anybody may learn of the player with this record. It holds only the members on a list, so a
// new member of the record stays private. `PublicCardOf` (standings.h) gives the card as of now.
Json PublicCard(const Json& record);

}  // namespace LocalServer
