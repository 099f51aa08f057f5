#pragma once

#include <memory>

#include "data/fwd.h"

// What there is to tell about the upgrades of one of the player's tanks. All marks on tanks and on
// the buttons that lead to them rest on this.
struct UpgradeNews {
  // All false for null.
  static UpgradeNews Of(const std::shared_ptr<TankItem>& tank);

  bool Affordable() const { return partAffordable || techAffordable; }
  // The mark on the tank's card in the collection.
  bool UpgradesArrivedNew() const { return arrived || partAffordable; }

  bool arrived = false;  // An upgrade has been delivered and waits to be claimed.
  bool running = false;  // An upgrade is still being delivered.
  bool partAffordable = false, techAffordable = false;
};
