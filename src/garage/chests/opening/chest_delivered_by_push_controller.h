#pragma once

#include <deque>

#include "data/fwd.h"
#include "engine/world/component.h"
#include "metagame/records/common/chest_rewards.h"
#include "profile/fwd.h"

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
  // Like `HandleChestReward`, and adds the tokens of an offer's pack to the delivery first.
  void BuyThreeFreeOneOpenChest(const Def<PackItemData>& pack,
                                const std::vector<HandlerResponses::ItemAmount>& tokens);

 private:
  struct Delivery : HandlerResponses::ChestDeliveredByPush {
    // The profile that lacks these rewards. A later one was built from a record that has them.
    Ref<User::LocalProfile> unpaid;
    bool handled = false;
  };

  void OnCreated() override;
  void OnDelivered(const HandlerResponses::ChestDeliveredByPush& push);

  std::deque<Delivery> _deliveries;
};
