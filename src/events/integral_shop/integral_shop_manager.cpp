#include "events/integral_shop/integral_shop_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(IntegralShopManager);
REFRESH_AFTER_SYNC(IntegralShop, App::RefreshIntegralMetadata);

void IntegralShopManager::RefreshMetadata() { Pending("the points store"); }

void App::RefreshIntegralMetadata() {
  Log::Info("Refreshing Integral metadata");
  IntegralShopManager().RefreshMetadata();
}
