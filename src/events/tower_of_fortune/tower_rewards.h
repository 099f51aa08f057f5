#pragma once

#include "engine/world/routine.h"
#include "events/tower_of_fortune/tower_of_fortune_data.h"
#include "garage/rewards/items/reward_item_data.h"

namespace App {

// Books on the profile what the server has paid for a run.
void BookTowerRewards(const TowerOfFortuneRewardsData& rewards);
// Opens the reveal popup with it. An empty collection opens nothing.
Routine ShowTowerRewards(TowerOfFortuneRewardsData rewards);
// Opens the view that presents them one by one, until the player has left that.
Routine ShowNonScalarTowerRewards(TowerOfFortuneRewardsData rewards);

// How the game's views of rewards show a card of the tower.
RewardItemData RewardOfTowerCard(const TowerOfFortuneCardData& card);

}  // namespace App
