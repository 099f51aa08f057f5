#include "commerce/offers/remote_offers_manager.h"

#include "engine/base/pending.h"

void RemoteOffersManager::Init() { Pending("the remote offers"); }
void RemoteOffersManager::RefreshOffers() { Pending("the remote offers"); }
void RemoteOffersManager::RefreshTankOffers() { Pending("the remote offers"); }
