#include "commerce/offers/user_offers_manager.h"

#include "engine/base/pending.h"

void UserOffersManager::RefreshOffers(std::function<void()> refreshed, bool refreshRank,
                                      int tankTier) {
  Pending("the user offers");
}
