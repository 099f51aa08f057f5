// What the device remembers of the offer packs: which the player has seen, how often they were
// shown, and when each offer ends.
#pragma once

#include <string>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"

namespace OffersStatsController {

// The packs that take turns as an offer in the player's group of the A/B test.
std::vector<Def<PackItemData>> Offers();

// For a pack outside the group these answer an empty key or false, and change nothing.
std::string GetExpirationKey(const PackItemData& pack);
std::string GetSeenKey(const PackItemData& pack);
bool PackHasExpired(const PackItemData& pack);
bool PackCanBuy(const PackItemData& pack);
// Despite its name, true until the pack has been seen.
bool PackSeen(const PackItemData& pack);
bool PackPopUp(const PackItemData& pack);
void SetPackPopUp(const PackItemData& pack, bool seen);
int GetTimesShown(const PackItemData& pack);
void SetTimesShown(const PackItemData& pack, int plus);

// Where the end of any pack is kept, also of one outside the group.
std::string EndKeyOf(const PackItemData& pack);
bool HasEnded(const PackItemData& pack);

// The pack whose offer ended last, if it can still be bought.
Def<PackItemData> GetLastExpiredPack();
// The packs that this player can be offered now.
std::vector<Def<PackItemData>> GetAllAvaiableOffer();
// When every offer ended more than a week ago, the pack that was shown least is offered anew.
void CheckShouldReshowOffer();

}  // namespace OffersStatsController
