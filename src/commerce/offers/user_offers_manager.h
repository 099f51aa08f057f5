#pragma once

#include <functional>

#include "core/fwd.h"
#include "engine/world/component.h"

// The offers that follow the player's progress.
class UserOffersManager final : public Component {
 public:
  void RefreshOffers(std::function<void()> refreshed, bool refreshRank, int tankTier);
};
