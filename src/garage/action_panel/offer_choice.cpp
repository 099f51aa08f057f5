/*
 * Turns an item and the player's profile into the one state that the action panel shows. FactsOf()
 * gathers what the profile, the store and the consumable inventory say into a plain OfferFacts,
 * and ChooseOffer() then picks the state from those facts alone, without asking any service. The
 * choice is a chain of early returns, so the order of the tests is the priority of the states. The
 * remaining functions tell where a piece comes from and whether an unused one is held; FactsOf()
 * relies on them too.
 */
#include "garage/action_panel/offer_choice.h"

#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_upgrades.h"
#include "garage/customs/customs_sources.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screens/keys.h"

namespace {

using Kind = BuyRegionVeding;

bool IsCosmetic(Kind kind) { return kind != Kind::Tank && kind != Kind::Upgrade; }

// Locks come before wearing, so a drone whose feature is locked gives FunctionLocked even if it is
// worn. VIP comes last: a VIP-only drone that this tank wears can still be removed once VIP has
// run out.
BuyRegionStates ChooseForOwned(const OfferFacts& facts) {
  using enum BuyRegionStates;
  if (!IsCosmetic(facts.kind)) return facts.wornHere ? Equipped : Equip;
  if (facts.featureLocked) return FunctionLocked;
  if (facts.rankLocked) return Locked;
  if (facts.wornHere) return Remove;
  if (facts.wornElsewhere) return facts.hasPrice ? BuyAndReplace : BuyRegionStates::Replace;
  return facts.vipOnly && !facts.hasVip ? VIPLocked : Equip;
}

// Slots may be null, and a piece with an empty id counts as worn by nobody.
template <class T>
bool Wears(const std::vector<std::shared_ptr<T>>& slots, UniqueId piece) {
  return !piece.IsEmpty() && std::ranges::any_of(slots, [&](const std::shared_ptr<T>& worn) {
    return worn && worn->Id() == piece;
  });
}

bool WornInTroop(const TimedGearItem& item) {
  const User::LocalProfile& profile = App::UserProfile();
  return Wears(profile.EquippedDecals(), item.Id()) ||
         Wears(profile.EquippedPatterns(), item.Id()) ||
         Wears(profile.EquippedDrones(), item.Id()) || Wears(profile.EquippedTrails(), item.Id());
}

// Null if the player holds none.
const HandlerResponses::UserInventoryItem* UnusedOf(const IBuyable* item) {
  const auto* gear = dynamic_cast<const TimedGearItem*>(item);
  if (!gear) return nullptr;
  // Pieces that have expired by the server's clock are passed over. The entry's address is
  // returned, not a copy, so the callers here read it at once and don't keep it.
  for (const auto& [id, held] : App::UserProfile().ConsumableInventory().All())
    if (held.itemId == gear->UniqueId() && held.expiresAt > App::ServerTime()) return &held;
  return nullptr;
}

// Needs owned and rankLocked to be filled in already, because the last branch clears rankLocked
// for an owner.
void AddGearFacts(OfferFacts& facts, const TimedGearItem& item, const TimedGearItem* worn) {
  const User::LocalProfile& profile = App::UserProfile();
  facts.wornHere = worn && !item.Id().IsEmpty() && worn->Id() == item.Id();
  // WornInTroop() doesn't tell the tanks apart, so wornHere has to be settled first.
  facts.wornElsewhere = !facts.wornHere && WornInTroop(item);
  if (const auto* drone = dynamic_cast<const DroneItem*>(&item)) {
    facts.featureLocked = !profile.UnlockedDrone();
    facts.vipOnly = drone->VIPFree();
    facts.fromActivity = IsActityDrone(*drone->Data());
  } else if (const auto* trail = dynamic_cast<const TankTrailItem*>(&item)) {
    facts.featureLocked = !profile.UnlockedTrail();
    facts.fromActivity = IsActityTrail(*trail->Data());
  } else {
    // A pattern or a decal that the player owns needs no rank.
    facts.rankLocked &= !facts.owned;
    facts.fromActivity =
        IsActityCutoms(item.UniqueId()) || item.BaseStoreInfo().Currency() == Currency::Unknown;
  }
}

void AddTankFacts(OfferFacts& facts, const TankItem& tank) {
  const User::LocalProfile& profile = App::UserProfile();
  facts.wornHere = std::ranges::any_of(profile.EquippedTanks(), [&](const auto& each) {
    return each && each->UniqueId() == tank.UniqueId();
  });
  // Any activity requirement at all counts as missing; whether the player has met it isn't asked.
  facts.requirementsMissing = !tank.Data()->ActivityRequirements().empty() ||
                              !profile.HasMedalRequirements(tank.Data()->MedalsRequirements()) ||
                              (tank.Data()->RequiresPremium() && !profile.HasVip());
}

}  // namespace

// An open order outranks the locks: an item that is being delivered gives WaitingDelivery even if
// rankLocked is set. An unused piece outranks the rank, so its holder gets ActivityLocked rather
// than Locked.
std::optional<BuyRegionStates> ChooseOffer(const OfferFacts& facts) {
  using enum BuyRegionStates;
  if (!facts.selected) {
    const bool isCustom = facts.kind == Kind::Decal || facts.kind == Kind::Pattern;
    if (facts.kind == Kind::Upgrade) return MaxedUpgrade;
    // The list's empty cell stands for "nothing": choosing it takes off what the tank wears.
    return isCustom ? facts.wornHere ? Equip : Equipped : None;
  }
  if (facts.owned) return ChooseForOwned(facts);
  if (facts.order == OrderState::PendingDelivery) return WaitingDelivery;
  if (facts.order == OrderState::Delivered) return Claim;
  if (facts.order) return std::nullopt;
  if (facts.requirementsMissing) return Locked;
  if (facts.featureLocked) return FunctionLocked;
  if (facts.unused) return ActivityLocked;
  if (facts.rankLocked) return Locked;
  if (facts.fromActivity) return ActivityLocked;
  return facts.weaponLocked ? AccessoryWeaponLock : Buy;
}

OrderPtr OpenOrderOf(const std::shared_ptr<IBuyable>& item) {
  if (!item) return nullptr;
  for (const OrderPtr& order : App::Store().GetOrdersForBuyable(*item))
    if (!order->IsFinished()) return order;
  return nullptr;
}

OfferFacts FactsOf(const std::shared_ptr<IBuyable>& selected,
                   const std::shared_ptr<IBuyable>& equipped, BuyRegionVeding vending) {
  const User::LocalProfile& profile = App::UserProfile();
  // With nothing selected, wornHere means that something is worn at all. A tank with a decal thus
  // gets Equip on the empty cell, and one without gets Equipped.
  OfferFacts facts{.kind = vending,
                   .selected = selected != nullptr,
                   .wornHere = !selected && equipped,
                   .hasVip = profile.HasVip()};
  if (!selected) return facts;

  const auto item = std::dynamic_pointer_cast<InventoryItem>(selected);
  facts.owned = item && profile.Inventory().Contains(item);
  // An owned item is never reported as unused, even if the inventory holds another piece of it.
  facts.unused = !facts.owned && HoldsUnused(selected.get());
  facts.hasPrice = App::Store().GetBestCurrencyForBuyable(*selected) != Currency::Unknown;
  facts.rankLocked = !profile.IsRankUnlocked(dynamic_cast<const IRankUnlockable*>(selected.get()));
  // With no open order the field stays empty, which lets ChooseOffer() go on to the locks and the
  // price.
  if (const OrderPtr order = OpenOrderOf(selected)) facts.order = order->State();
  if (const auto* tank = dynamic_cast<const TankItem*>(selected.get())) {
    AddTankFacts(facts, *tank);
  } else if (const auto* gear = dynamic_cast<const TimedGearItem*>(selected.get())) {
    AddGearFacts(facts, *gear, dynamic_cast<const TimedGearItem*>(equipped.get()));
  } else if (const auto* upgrade = dynamic_cast<const BuyablePartUpgrade*>(selected.get())) {
    facts.weaponLocked = upgrade->PartName() == TankPartName::AccessoryWeapon &&
                         !upgrade->Tank()->AccessoryWeaponUnlock();
  }
  return facts;
}

// Customs that the player already has don't count, even while an activity lists them.
bool IsActityCutoms(UniqueId customsId) {
  const User::LocalProfile& profile = App::UserProfile();
  if (profile.HasInventoryDecalId(customsId) || profile.HasInventoryPatternId(customsId))
    return false;
  return std::ranges::count(App::ActivityPatternsList(), customsId) > 0 ||
         std::ranges::count(App::ActivityDecalsList(), customsId) > 0;
}

bool HoldsUnused(const IBuyable* item) { return UnusedOf(item) != nullptr; }

// The activity test comes first, so a trail from an event still gets a tab. What is neither trail,
// pattern nor decal, such as a drone, falls through to Energies.
std::optional<InventoryTab> TabWithUnused(const IBuyable* item) {
  const HandlerResponses::UserInventoryItem* unused = UnusedOf(item);
  if (!unused) return {};
  if (unused->IsActivityItem()) return InventoryTab::ActivityItems;
  if (dynamic_cast<const TankTrailItem*>(item)) return {};
  return dynamic_cast<const TankPatternItem*>(item) ? InventoryTab::Pattern
         : dynamic_cast<const TankDecalItem*>(item) ? InventoryTab::Decal
                                                    : InventoryTab::Energies;
}

// A drone that has no price comes from an event or a mission, even if none is running now.
bool IsActityDrone(const DronePowerUpData& drone) {
  // A drone with VIPFree() set may lack a price without counting as an activity's, unless
  // SourceOf() finds a source.
  return SourceOf(CustomsKind::Drones, drone.UniqueId()) != ActityCustomsType::Null ||
         (!drone.VIPFree() && drone.BaseStoreInfo().Currency() == Currency::Unknown);
}

bool IsActityTrail(const TankTrailData& trail) {
  return SourceOf(CustomsKind::Trail, trail.UniqueId()) != ActityCustomsType::Null ||
         trail.BaseStoreInfo().Currency() == Currency::Unknown;
}
