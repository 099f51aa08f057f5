// Remembers on the device which tanks were locked. A tank on this list that the player has unlocked
// since counts as new until he has looked at it.
#pragma once

#include <span>
#include <vector>

#include "core/types/unique_id.h"
#include "data/fwd.h"

namespace NewTanks {

// Replaces the whole list.
void Remember(std::span<const Def<TankData>> tanks);
// The tanks on the list, in its order. A tank that was stored twice is returned twice.
std::vector<UniqueId> Listed();
// The tanks on the list that the player can buy now. Tanks that he owns already are left out.
std::vector<Def<TankData>> Unlocked();
// Whether the tank is on the list, and the player's rank and medals allow it by now.
bool IsNew(const TankData& tank);
// Takes a tank that can be obtained off the list.
void MarkSeen(const TankData& tank);

}  // namespace NewTanks
