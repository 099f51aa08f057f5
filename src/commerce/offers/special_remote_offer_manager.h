#pragma once

#include "app/managers.h"

// The discounts and rebates that the server runs for a time.
class SpecialRemoteOfferManager final : public Component {
 public:
  void RefreshOffers();
  void BuyRefreshRecharge();
  void RefreshRechargeRebateOffers();
};

namespace App {

inline ::SpecialRemoteOfferManager& SpecialRemoteOfferManager() {
  return Get<::SpecialRemoteOfferManager>();
}
void RefreshRechargeRebateOffers();
void RefreshRecharge();
void RefreshDiscountsRemoteOffers();

}  // namespace App
