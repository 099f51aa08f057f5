#pragma once

#include <functional>

#include "app/managers.h"
#include "data/fwd.h"
#include "garage/rewards/claims/reward_display.h"

// Delivers the contents of a bought offer. It lives with the garage.
class TierOfferRewardsDeliverController final : public Component {
 public:
  // Call it when the pack has been paid. A second later it shows the three amounts together with
  // the contents of the pack's chest, and then calls `finished`. It books nothing.
  void DeliverRewards(const Def<PackItemData>& pack, int hard, int soft, int tech,
                      std::function<void()> finished = {});

 private:
  Routine Deliver(Def<PackItemData> pack, App::PackAmounts amounts, std::function<void()> finished);
};
