/*
 * Holds the flags and events that the buying windows and their requests share. The accessors
 * return references, so a caller both reads and sets the one common value.
 */
#include "commerce/store/purchase_state.h"

#include "app/per_world.h"
#include "core/fwd.h"
#include "engine/world/world.h"

namespace App {
namespace {

// At the start, upgrades and claims are allowed and the inventory's lists are due for a rebuild.
struct PurchaseState {
  bool mayUpgrade = true, mayClaim = true, inventoryIsStale = true, wasRefused = false;
};

}  // namespace

bool& TankPartsUpdateClickCooling() { return Service<PurchaseState>().mayUpgrade; }
bool& TankPartsClaimClickCooling() { return Service<PurchaseState>().mayClaim; }
bool& PurchaseWasRefused() { return Service<PurchaseState>().wasRefused; }
bool& IsRefreshInventory() { return Service<PurchaseState>().inventoryIsStale; }

Event<>& OffersSeen() { return PerWorld<OffersSeen>(); }
Event<UniqueId, UniqueId>& BoughtCustomsCompleted() { return PerWorld<BoughtCustomsCompleted>(); }

}  // namespace App
