/*
 * Ends a delivery by calling `finished` before `DeliverRewards` returns, so the caller's next step
 * runs inside the call; an empty callback is skipped.
 */
#include "commerce/offers/tier_offer_rewards_deliver_controller.h"

#include "engine/base/pending.h"

LIVES_WITH_GARAGE(TierOfferRewardsDeliverController);

void TierOfferRewardsDeliverController::DeliverRewards(const Def<PackItemData>& pack, int hard,
                                                       int soft, int tech,
                                                       std::function<void()> finished) {
  Pending("the user offers");
  if (finished) finished();
}
