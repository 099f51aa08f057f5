#include "commerce/offers/user_offers_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(UserOffersManager);
REFRESH_AFTER_SYNC(UserOffers, App::RefreshUserOffers);

void UserOffersManager::RefreshOffers(std::function<void()> refreshed, bool refreshRank,
                                      int tankTier) {
  Pending("the user offers");
}

void App::RefreshUserOffers() {
  Log::Info("Refreshing user offers");
  UserOffersManager().RefreshOffers(nullptr, true, 0);
}

void App::RefreshUserMilitaryRankOffers() { Log::Info("Refreshing user Military Rank offers"); }

const HandlerResponses::UserOfferMetadata* UserOffersManager::ActiveOffer() const {
  Pending("the user offers");
  return nullptr;
}

const HandlerResponses::UserOfferMetadata* UserOffersManager::GetOfferByPackId(
    UniqueId packId) const {
  Pending("the user offers");
  return nullptr;
}

std::vector<HandlerResponses::UserOfferMetadata> UserOffersManager::ActiveOffers() const {
  Pending("the user offers");
  return {};
}

std::vector<HandlerResponses::UserOfferMetadata> UserOffersManager::MilitaryRankActiveOffers()
    const {
  Pending("the user offers");
  return {};
}
