#pragma once

#include "app/managers.h"

// The offers that the server makes to this player.
class RemoteOffersManager final : public Component {
 public:
  void Init();
  void RefreshOffers();
  void RefreshTankOffers();
};

namespace App {

inline ::RemoteOffersManager& RemoteOffersManager() { return Get<::RemoteOffersManager>(); }
void RefreshRemoteOffers();
void RefreshTankOffers();

}  // namespace App
