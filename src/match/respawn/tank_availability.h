// Which of the player's tanks this battle admits.
#pragma once

#include <memory>

#include "data/fwd.h"

namespace TankAvailability {

bool TournamentModeLocked(const TankItem& tank);
bool ChampionshipEntryModeLocked(const TankItem& tank);
bool TeamMatchModeLockedByTier(int tier);
// Checks only the first two of these locks. Null stands for an empty slot.
bool IsAvailable(const TankItem* tank);
bool TankCantUse(const TankItem* tank);

}  // namespace TankAvailability
