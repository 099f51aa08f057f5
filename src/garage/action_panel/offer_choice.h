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
  // One lies in the inventory, and waits to be used.
  bool unused = false;
  // For a tank: it is in the troop. For anything else: the tank that is being looked at wears it.
  bool wornHere = false;
  bool wornElsewhere = false;
  bool hasPrice = true;
  // The state of the order that is under way for it.
  std::optional<OrderState> order;
  // Drones and trails come with the player's level.
  bool featureLocked = false;
  bool rankLocked = false;
  // Medals or VIP that the player lacks, or an event that gives it away.
  bool requirementsMissing = false;
  // It is won in a running activity and not bought.
  bool fromActivity = false;
  // An upgrade of an accessory weapon that the tank has not unlocked.
  bool weaponLocked = false;
  // Only a VIP may use it.
  bool vipOnly = false;
  bool hasVip = false;
};

// No value leaves the panel as it is, for an order that is still being paid.
std::optional<BuyRegionStates> ChooseOffer(const OfferFacts& facts);

OfferFacts FactsOf(const std::shared_ptr<IBuyable>& selected,
                   const std::shared_ptr<IBuyable>& equipped, BuyRegionVeding vending);
// The first order for the item that has not ended.
OrderPtr OpenOrderOf(const std::shared_ptr<IBuyable>& item);

// Where in the inventory a piece of this kind lies that has not been used yet; empty for none.
std::optional<InventoryTab> TabWithUnused(const IBuyable* item);

// Whether the player gets it from an activity rather than from the store.
bool IsActityCutoms(UniqueId customsId);
bool IsActityDrone(const DronePowerUpData& drone);
bool IsActityTrail(const TankTrailData& trail);
