#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "metagame/records/fwd.h"

namespace Rewards {

// A copy of the pattern or decal that lasts as long as the prize says. A prize that says nothing
// keeps the usual duration, and an unknown id gives none.
Def<TankCustomsData> CustomOf(const HandlerResponses::ItemDuration& prize);

}  // namespace Rewards
