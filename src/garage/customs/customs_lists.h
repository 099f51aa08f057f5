// The decals and patterns that the garage offers, in the order in which it shows them.
#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"

namespace App {

// Rebuilds both lists; call it when the inventory or an activity's customs have changed.
void UpdateTankPatternsSlot();
const std::vector<Def<TankDecalData>>& TankDecalsSlot();
const std::vector<Def<TankPatternData>>& TankPatternsSlot();

}  // namespace App
