// Which state of the action panel an item is in. See docs/upgrades.md.
#pragma once

#include <memory>
#include <optional>

#include "data/fwd.h"
#include "data/store/order.h"
#include "garage/action_panel/buy_region.h"
#include "profile/inventory/inventory_tab.h"

// All that the choice depends on.
struct OfferFacts {
  BuyRegionVeding kind = BuyRegionVeding::Tank;
  bool selected = true;
  bool owned = false;
  // The player has such an item in the inventory and has not used it yet.
  bool unused = false;
  // For a tank: it is in the troop. For anything else: the tank that is being looked at wears it.
  bool wornHere = false;
  bool wornElsewhere = false;
  bool hasPrice = true;
  // The state of the item's order, if one is under way.
  std::optional<OrderState> order;
  // The player's level is too low for drones or trails.
  bool featureLocked = false;
  bool rankLocked = false;
  // The player lacks the medals or the VIP status that the item requires, or only an event gives
  // the item away.
  bool requirementsMissing = false;
  // The item is won in a running activity and can't be bought.
  bool fromActivity = false;
  // The item upgrades an accessory weapon that the tank has not unlocked.
  bool weaponLocked = false;
  // Only a VIP may use the item.
  bool vipOnly = false;
  bool hasVip = false;
};

// Returns no value for an order that is still being paid; the panel then stays as it is.
std::optional<BuyRegionStates> ChooseOffer(const OfferFacts& facts);

OfferFacts FactsOf(const std::shared_ptr<IBuyable>& selected,
                   const std::shared_ptr<IBuyable>& equipped, BuyRegionVeding vending);
// The first order for the item that has not ended.
OrderPtr OpenOrderOf(const std::shared_ptr<IBuyable>& item);

// Whether the player holds a piece of this kind that has not been used yet.
bool HoldsUnused(const IBuyable* item);
// The inventory's tab that lists this piece. Empty for none, and for trails that are not from an
// event, which are used where the troop is set up.
std::optional<InventoryTab> TabWithUnused(const IBuyable* item);

// Whether the player gets it from an activity rather than from the store.
bool IsActityCutoms(UniqueId customsId);
bool IsActityDrone(const DronePowerUpData& drone);
bool IsActityTrail(const TankTrailData& trail);
