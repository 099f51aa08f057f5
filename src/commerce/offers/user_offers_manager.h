#pragma once

#include <functional>

#include "app/managers.h"
#include "core/types/unique_id.h"
#include "metagame/records/fwd.h"

// The offers that follow the player's progress.
class UserOffersManager final : public Component {
 public:
  void RefreshOffers(std::function<void()> refreshed, bool refreshRank, int tankTier);
  // The first offer that is running, and the offer of this pack; null if there is none.
  const HandlerResponses::UserOfferMetadata* ActiveOffer() const;
  const HandlerResponses::UserOfferMetadata* GetOfferByPackId(UniqueId packId) const;

  Event<> OffersRefreshed;
};

namespace App {

inline ::UserOffersManager& UserOffersManager() { return Get<::UserOffersManager>(); }
void RefreshUserOffers();
void RefreshUserMilitaryRankOffers();

}  // namespace App
