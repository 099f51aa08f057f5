#pragma once

#include <span>

#include "data/rewards/reward_list.h"
#include "ui/kit/reward_tile.h"

namespace Rewards {

// Shows what the annex holds on these tiles, the headline first, and hides the tiles that are left
// over. A tap on a tile opens the tip of its reward.
void ShowWithTips(std::span<const Ref<ui::RewardTile>> tiles, const LocalAnnex& annex,
                  ui::RewardState state = {});
// The same for a list that the caller has put into order.
void ShowWithTips(std::span<const Ref<ui::RewardTile>> tiles,
                  const std::vector<PassportUtil::RewardEntry>& entries,
                  ui::RewardState state = {});

}  // namespace Rewards
