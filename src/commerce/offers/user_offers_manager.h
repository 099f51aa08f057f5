#pragma once

#include <functional>

#include "app/managers.h"
#include "core/types/unique_id.h"
#include "metagame/records/store/user_offers.h"

// The offers that follow the player's progress.
class UserOffersManager final : public Component {
 public:
  void RefreshOffers(std::function<void()> refreshed, bool refreshRank, int tankTier);
  // The running tier offers, and those of the military ranks.
  std::vector<HandlerResponses::UserOfferMetadata> ActiveOffers() const;
  std::vector<HandlerResponses::UserOfferMetadata> MilitaryRankActiveOffers() const;
  // The first offer that is running, and the offer of this pack; null if there is none.
  const HandlerResponses::UserOfferMetadata* ActiveOffer() const;
  const HandlerResponses::UserOfferMetadata* GetOfferByPackId(UniqueId packId) const;

  Event<> OffersRefreshed;
  // The popup of a military rank's offer raises this when that offer has changed.
  Event<> MilitaryRankOfferRefreshed;
};

namespace App {

inline ::UserOffersManager& UserOffersManager() { return Get<::UserOffersManager>(); }
void RefreshUserOffers();
void RefreshUserMilitaryRankOffers();

}  // namespace App
