#pragma once

#include <functional>

#include "app/managers.h"

// The offers that follow the player's progress.
class UserOffersManager final : public Component {
 public:
  void RefreshOffers(std::function<void()> refreshed, bool refreshRank, int tankTier);
  Event<> OffersRefreshed;
};

namespace App {

inline ::UserOffersManager& UserOffersManager() { return Get<::UserOffersManager>(); }
void RefreshUserOffers();
void RefreshUserMilitaryRankOffers();

}  // namespace App
