#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The discounts and rebates that the server runs for a time.
class SpecialRemoteOfferManager final : public Component {
 public:
  void RefreshOffers();
  void BuyRefreshRecharge();
  void RefreshRechargeRebateOffers();
};
