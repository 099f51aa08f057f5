#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"

namespace User {

// The level from which a player may use it; null when it needs none.
Def<PlayerLevelData> LevelNeededFor(const Def<AmmoData>& ammo);

}  // namespace User
