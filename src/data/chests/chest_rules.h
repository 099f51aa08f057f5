// The rules of battle chests that the client and the local server share.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/time/date_time.h"

// A player's `count`-th battle chest, or an empty `Def` if the tunables list no chests.
Def<ChestData> BattleChest(const UserLocalProfileData& rules, int count);
// How long a chest unlocks without VIP, for a player whose best tank has this tier.
TimeSpan UnlockDuration(const UserLocalProfileData& rules, const ChestData& chest, int tier);
