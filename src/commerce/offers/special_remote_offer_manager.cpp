#include "commerce/offers/special_remote_offer_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(SpecialRemoteOfferManager);
REFRESH_AFTER_SYNC(RechargeRebateOffers, App::RefreshRechargeRebateOffers);
REFRESH_AFTER_SYNC(Recharge, App::RefreshRecharge);
REFRESH_AFTER_SYNC(DiscountsRemoteOffers, App::RefreshDiscountsRemoteOffers);

void SpecialRemoteOfferManager::RefreshOffers() { Pending("the special offers"); }
void SpecialRemoteOfferManager::BuyRefreshRecharge() { Pending("the special offers"); }
void SpecialRemoteOfferManager::RefreshRechargeRebateOffers() { Pending("the special offers"); }

void App::RefreshRechargeRebateOffers() {
  Log::Info("Refreshing RefreshRechargeRebateActivity metadata");
  SpecialRemoteOfferManager().RefreshRechargeRebateOffers();
}

void App::RefreshRecharge() {
  Log::Info("Refreshing discounts remote offers");
  SpecialRemoteOfferManager().BuyRefreshRecharge();
}

void App::RefreshDiscountsRemoteOffers() {
  Log::Info("Refreshing discounts remote offers");
  SpecialRemoteOfferManager().RefreshOffers();
}
