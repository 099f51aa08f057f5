// What the device remembers of the offer packs.
#pragma once

#include <string>

#include "core/definitions/def.h"
#include "data/fwd.h"

namespace OffersStatsController {

std::string GetExpirationKey(const PackItemData& pack);
std::string GetSeenKey(const PackItemData& pack);
bool PackHasExpired(const PackItemData& pack);
bool PackCanBuy(const PackItemData& pack);
// Despite its name, true until the pack has been seen.
bool PackSeen(const PackItemData& pack);
// The pack whose offer ended last, if it can still be bought.
Def<PackItemData> GetLastExpiredPack();

}  // namespace OffersStatsController
