// The tanks that were locked when the player started, kept on the device. One that has been
// unlocked since is new until the player has seen it.
#pragma once

#include <span>
#include <vector>

#include "core/types/unique_id.h"
#include "data/fwd.h"

namespace NewTanks {

// Replaces the whole list.
void Remember(std::span<const Def<TankData>> tanks);
// Those on the list, in its order. One that was stored twice is there twice.
std::vector<UniqueId> Listed();
// Those on the list that the player can buy by now. One that he has been given is no longer news.
std::vector<Def<TankData>> Unlocked();
// Whether the tank is on the list, and the player's rank and medals allow it by now.
bool IsNew(const TankData& tank);
// Takes a tank that can be obtained off the list.
void MarkSeen(const TankData& tank);

}  // namespace NewTanks
