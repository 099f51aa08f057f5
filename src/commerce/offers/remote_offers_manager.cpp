#include "commerce/offers/remote_offers_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(RemoteOffersManager);
REFRESH_AFTER_SYNC(RemoteOffers, App::RefreshRemoteOffers);

void RemoteOffersManager::Init() { Pending("the remote offers"); }
void RemoteOffersManager::RefreshOffers() { Pending("the remote offers"); }
void RemoteOffersManager::RefreshTankOffers() { Pending("the remote offers"); }

void App::RefreshRemoteOffers() {
  Log::Info("Refreshing remote offers");
  RemoteOffersManager().RefreshOffers();
}

void App::RefreshTankOffers() {
  Log::Info("Refreshing remote tank offers");
  RemoteOffersManager().RefreshTankOffers();
}
