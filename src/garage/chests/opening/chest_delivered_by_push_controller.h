#pragma once

#include <deque>
#include <optional>

#include "data/fwd.h"
#include "engine/time/clock.h"
#include "engine/world/component.h"
#include "metagame/records/common/chest_rewards.h"

// The server opens the chest of a pack that was bought with real money, and pushes its rewards.
// This controller books them at once, because a purchase may bring chests that no window expects,
// such as those of a new VIP level. It then keeps them for a while, so that the purchase can show
// them. It lives with the garage.
class ChestDeliveredByPushController final : public Component {
 public:
  using ChestRewards = HandlerResponses::ChestRewards;

  // The oldest delivery that has not been shown; null without one.
  const HandlerResponses::ChestDeliveredByPush* CurrentChest() const;
  // Hands over the oldest delivery of this chest, for a purchase that shows it in its own way.
  std::optional<ChestRewards> Take(UniqueId chest);

  // A purchase calls `HandleChestReward`, which announces the chest, and then
  // `StartChestOpeningAnimation`, which shows the delivery and drops it. Both do nothing without a
  // delivery or a chest in the pack.
  void HandleChestReward(const Def<PackItemData>& pack, int techPoint);
  void StartChestOpeningAnimation(const Def<PackItemData>& pack, int techPoint, bool skillAll);
  // The same two steps for a caller that has the chest and its rewards.
  void HandleChestReward(const Def<ChestData>& boughtChest, const ChestRewards& chestRewards);
  void StartChestOpeningAnimation(const Def<ChestData>& chestData, bool skillAll);
  // Like `HandleChestReward`, and first pays the tokens of an offer's pack and adds them to the
  // delivery.
  void BuyThreeFreeOneOpenChest(const Def<PackItemData>& pack,
                                const std::vector<HandlerResponses::ItemAmount>& tokens);

 private:
  struct Delivery : HandlerResponses::ChestDeliveredByPush {
    RealTime arrival;
    bool handled = false;
  };

  void OnCreated() override;
  void OnFrame() override;
  void OnDelivered(const HandlerResponses::ChestDeliveredByPush& push);

  std::deque<Delivery> _deliveries;
};
