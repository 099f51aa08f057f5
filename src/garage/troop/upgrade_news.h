#pragma once

#include <memory>

#include "data/fwd.h"

// What has happened to the upgrades of one of the player's tanks. All marks on tanks, and on the
// buttons that lead to them, are based on this.
struct UpgradeNews {
  // All members are false if `tank` is null.
  static UpgradeNews Of(const std::shared_ptr<TankItem>& tank);

  bool Affordable() const { return partAffordable || techAffordable; }
  // The mark on the tank's card in the collection.
  bool UpgradesArrivedNew() const { return arrived || partAffordable; }

  bool arrived = false;  // An upgrade has been delivered and waits to be claimed.
  bool running = false;  // An upgrade is still being delivered.
  bool partAffordable = false, techAffordable = false;
};
