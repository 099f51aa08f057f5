#include "commerce/offers/special_remote_offer_manager.h"

#include "engine/base/pending.h"

void SpecialRemoteOfferManager::RefreshOffers() { Pending("the special offers"); }
void SpecialRemoteOfferManager::BuyRefreshRecharge() { Pending("the special offers"); }
void SpecialRemoteOfferManager::RefreshRechargeRebateOffers() { Pending("the special offers"); }
