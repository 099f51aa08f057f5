#pragma once

#include "metagame/records/common/local_annex.h"
#include "metagame/records/events/pve.h"
#include "ui/kit/reward_tile.h"

// A row of rewards of a campaign.
class CommanderModeRewardPanel final : public ui::Widget {
 public:
  void Setup(const LocalAnnex& rewards);
  // What the chest of this tier holds.
  void SetupChest(int tier);
  // For rewards that are random: shows the possible range of each token.
  void SetupRandom(const std::vector<HandlerResponses::TokenReward>& tokens);

 private:
  void Show(const std::vector<ui::RewardLook>& looks);

  std::vector<Ref<ui::RewardTile>> _tiles;

  Template<ui::RewardTile> _tile;
  FIELDS(_tile)
};
