#pragma once

#include <string>
#include <vector>

#include "events/championship/championship_data.h"
#include "garage/rewards/items/reward_item_data.h"

// A prize's parts, in the order in which championships and the bounty war show them.
std::vector<RewardItemData> PrizeItems(const ChampionshipRewardData& prize, bool withHard = true);
// What the prize's pattern and decal do to a tank: "Speed 4%, Attack 3%".
std::string PrizeEffects(const ChampionshipRewardData& prize);
