#pragma once

#include <deque>

#include "data/fwd.h"
#include "engine/world/component.h"
#include "metagame/records/common/chest_rewards.h"

// The server opens the chest of a pack that was bought with real money, and pushes its rewards.
// This controller keeps them until the purchase asks for them. It lives with the garage.
class ChestDeliveredByPushController final : public Component {
 public:
  using ChestRewards = HandlerResponses::ChestRewards;

  // The oldest delivery that has not been shown; null without one.
  const HandlerResponses::ChestDeliveredByPush* CurrentChest() const;

  // A purchase calls `HandleChestReward`, which pays, and then `StartChestOpeningAnimation`, which
  // shows the delivery and drops it. Both do nothing without a delivery or a chest in the pack.
  void HandleChestReward(const Def<PackItemData>& pack, int techPoint);
  void StartChestOpeningAnimation(const Def<PackItemData>& pack, int techPoint, bool skillAll);
  // The same two steps for a caller that has the chest and its rewards.
  void HandleChestReward(const Def<ChestData>& boughtChest, const ChestRewards& chestRewards);
  void StartChestOpeningAnimation(const Def<ChestData>& chestData, bool skillAll);
};
