#pragma once

#include <optional>

#include "data/fwd.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

namespace User {

// Whether the offer for a first purchase still brings this tank. `record` is what the server keeps
// of the player's offer: none before it has started. `bought` tells whether he has bought it.
bool StarterDealBrings(const Def<TankData>& tank,
                       const std::optional<HandlerResponses::UserFirstPackRecharge>& record,
                       bool bought, DateTime now);

}  // namespace User
