#pragma once

#include <functional>

#include "app/managers.h"
#include "data/fwd.h"

// Delivers the contents of a bought offer. It lives with the garage.
class TierOfferRewardsDeliverController final : public Component {
 public:
  // Books the pack's chest if one came with it, shows the rewards, and then calls `finished`.
  void DeliverRewards(const Def<PackItemData>& pack, int hard, int soft, int tech,
                      std::function<void()> finished = {});
};
