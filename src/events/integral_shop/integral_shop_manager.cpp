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

const HandlerResponses::IntegralShopMetadata* IntegralShopManager::Metadata() const {
  Pending("the points store");
  return {};
}

bool IntegralShopManager::UnlockCondition() const {
  Pending("the points store");
  return {};
}

bool IntegralShopManager::IsInActivityTime() const {
  Pending("the points store");
  return {};
}

std::vector<Def<PackItemData>> IntegralShopManager::GetAllStorePack() const {
  Pending("the points store");
  return {};
}

int IntegralShopManager::CurrentAmount() const {
  Pending("the points store");
  return {};
}

void IntegralShopManager::ShowGetTokensPopup() { Pending("the points store"); }

bool IntegralShopManager::CanShow() const {
  Pending("the points store");
  return false;
}

bool IntegralShopManager::IsFirstOpen() const {
  Pending("the points store");
  return false;
}

bool IntegralShopManager::HasReward() const {
  Pending("the points store");
  return false;
}

void IntegralShopManager::ShowIntegralWindow() { Pending("the points store"); }
