#pragma once

#include <functional>

#include "metagame/records/common/local_annex.h"

namespace Utils {

// Puts the price in coins in the place of each tank that the player owns.
void PayForOwnedTanks(LocalAnnex& annex, const std::function<bool(const Def<TankData>&)>& owns);

}  // namespace Utils
