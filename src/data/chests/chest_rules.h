// The rules of chests that the client and the local server share.
#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/time/date_time.h"
#include "metagame/records/game_data/chests.h"

// A player's `count`-th battle chest, or an empty `Def` if the tunables list no chests.
Def<ChestData> BattleChest(const UserLocalProfileData& rules, int count);
// How long a chest unlocks without VIP, for a player whose best tank has this tier.
TimeSpan UnlockDuration(const UserLocalProfileData& rules, const ChestData& chest, int tier);
// The shells that a chest may hold for a player of this level: those that he may load by now, or
// all if there are none.
std::vector<HandlerResponses::Metagame::ChestRewardChance> ShellsFor(
    const UserLocalProfileData& rules, const ChestData& chest, int level);
