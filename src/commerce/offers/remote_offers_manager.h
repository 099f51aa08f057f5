#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The offers that the server makes to this player.
class RemoteOffersManager final : public Component {
 public:
  void Init();
  void RefreshOffers();
  void RefreshTankOffers();
};
