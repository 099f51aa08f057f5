#pragma once

#include "data/fwd.h"

namespace Rewards {

// Shows the window of a new tank: at once, or with `queued` when the player is next at home.
void PresentNewTank(const Def<TankData>& tank, bool queued);

}  // namespace Rewards
