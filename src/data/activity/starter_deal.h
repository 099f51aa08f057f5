#pragma once

#include <optional>

#include "data/fwd.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

namespace User {

// The last moment at which the offer for a first purchase can be bought. `record` is what the
// server keeps of the player's offer.
DateTime StarterDealEnd(const HandlerResponses::UserFirstPackRecharge& record);
// The date of its purchase. A payment may be confirmed only after the end, and then counts as one
// of the last moment, since the rewards of the next days are for those who have bought in time.
DateTime StarterDealPaidAt(const std::optional<HandlerResponses::UserFirstPackRecharge>& record,
                           DateTime confirmed);

// Whether the offer still brings this tank. There is no `record` before it has started. `bought`
// tells whether the player has bought it.
bool StarterDealBrings(const Def<TankData>& tank,
                       const std::optional<HandlerResponses::UserFirstPackRecharge>& record,
                       bool bought, DateTime now);

}  // namespace User
