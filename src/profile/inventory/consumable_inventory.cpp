/*
 * Keeps the player's timed items in one map and derives their kind, rarity and order from the
 * catalogue. ToDictionary groups the live items, OrderItems sorts those groups, and the expiry
 * warnings pick from them by tab. In a refresh, Check compares the incoming items with the old
 * content, Clear counts the old stacks before emptying the map, and AddBulk reports arrivals
 * against those counts. ProfileHost is asked which warnings have already been noted.
 */
#include "profile/inventory/consumable_inventory.h"

#include "core/server_clock.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "profile/inventory/item_reports.h"
#include "profile/local_profile.h"
#include "profile/profile_host.h"

namespace User {
namespace {

using enum HandlerResponses::ConsumableType;
using Item = ConsumableInventory::Item;

// None unless it is a pattern, decal, drone or trail that the catalogue knows.
Def<TimedGearData> GearOf(const Item& item) {
  const Catalogue& catalogue = Catalogue::Current();
  switch (item.type) {
    case Pattern:
      return catalogue.tankPatterns.Get(item.itemId);
    case Decal:
      return catalogue.tankDecals.Get(item.itemId);
    case Drone:
      return catalogue.dronePowerUps.Get(item.itemId);
    case TankTrail:
      return catalogue.tankTrailDatas.Get(item.itemId);
    default:
      return nullptr;
  }
}

// Looks at the id alone and not at the item's kind, so callers test the kind or the result.
Def<UnlimitedEnergyData> PassOf(const Item& item) {
  return Catalogue::Current().unlimitedEnergyPacks.Get(item.itemId);
}

// The kind must be set before the rarity, because the rarity lookup chooses its catalogue table by
// kind.
Item Classified(Item item) {
  item.type = ConsumableInventory::GetItemType(item);
  item.rarity = ConsumableInventory::GetItemRarity(item);
  return item;
}

// The duration is part of the key, so one pattern for 24 hours and for 72 hours makes two stacks.
std::string StackKey(const Item& item) {
  return fmt::format("{}{}", item.itemId, item.durationHours);
}

// Sorts by rank score, then price, then id, then expiry. The gear is used unchecked: Add gives an
// item the kind Pattern or Decal only if the catalogue has its definition.
auto CustomsOrder(const Item& item) {
  const Def<TimedGearData> gear = GearOf(item);
  // The -1 puts gear without a rank ahead of gear whose rank needs 0 points.
  const int64_t score = gear->UnlockedRank() ? gear->UnlockedRank()->ScoreNeeded() : -1;
  return std::tuple(score, gear->BaseStoreInfo().HardCurrency().Value(), item.itemId,
                    item.expiresAt);
}

// The tab on which the player is warned of its end. No tab lists trails, except those of events, so
// these go with the decals.
InventoryTab TabOf(const Item& gear) {
  // This test comes first, so event items of every kind share one tab.
  if (gear.IsActivityItem()) return InventoryTab::ActivityItems;
  if (gear.type == Drone) return InventoryTab::Energies;
  return gear.type == Pattern ? InventoryTab::Pattern : InventoryTab::Decal;
}

// Goes by the kind that the server has sent.
void ReportArrival(const Item& item, int before) {
  if (item.type == None) return;
  Log::Debug("<color=#00ff00>ConsumableInventoryAdd----itemType:{}</color>", item.TypeName());
  if (item.type == UnlimitedEnergy && PassOf(item))
    ReportObtained(item.itemId, PassOf(item)->TitleCn(), before, 1);
  if ((item.type == Decal || item.type == Pattern) && GearOf(item))
    ReportObtained(item.itemId, GearOf(item)->TitleCn(), before, 1);
}

}  // namespace

// The catalogue decides, not the kind in the server's record. An id found in several tables takes
// the first match in this order.
ConsumableInventory::ConsumableType ConsumableInventory::GetItemTypeById(UniqueId definitionId) {
  const Catalogue& catalogue = Catalogue::Current();
  if (catalogue.unlimitedEnergyPacks.Contains(definitionId)) return UnlimitedEnergy;
  if (catalogue.tankPatterns.Contains(definitionId)) return Pattern;
  if (catalogue.tankDecals.Contains(definitionId)) return Decal;
  if (catalogue.iapDiscountCashCoupons.Contains(definitionId)) return CashCoupon;
  if (catalogue.dronePowerUps.Contains(definitionId)) return Drone;
  if (catalogue.tankTrailDatas.Contains(definitionId)) return TankTrail;
  return None;
}

std::string ConsumableInventory::GetItemRarity(const Item& item) {
  const Def<TimedGearData> gear = GearOf(item);
  return gear ? gear->Rarity() : "";
}

Def<TimedGearData> ConsumableInventory::GetGear(const Item& item) { return GearOf(item); }

bool ConsumableInventory::Enabled() const {
  const auto& player = LocalProfile::Current();
  // With an empty inventory, the entry appears once the player has finished a third battle.
  return !Empty() || (player && player->Stats().Battles > 2);
}

OrderedMap<ConsumableInventory::ConsumableType, std::vector<Item>>
ConsumableInventory::ToDictionary() {
  OrderedMap<ConsumableType, std::vector<Item>> groups;
  // Every group exists from the start, even if empty, and the groups are inserted in this fixed
  // order.
  for (const ConsumableType type :
       {None, UnlimitedEnergy, Pattern, Decal, CashCoupon, Drone, TankTrail})
    groups[type] = {};

  const DateTime now = ServerClock::Now();
  // Spent coupons are collected first, because erasing them inside the loop would disturb the
  // iteration over `_items`.
  std::vector<Item> spent;
  for (const auto& [id, item] : _items) {
    // An item that ends at this very moment counts as expired. Expired items other than coupons
    // stay in `_items`.
    if (item.expiresAt > now)
      groups[item.type].push_back(item);
    else if (item.type == CashCoupon)
      spent.push_back(item);
  }
  // Each removal raises Removed, so merely listing the items can call listeners.
  for (; !spent.empty(); spent.pop_back()) Remove(spent.back());
  return groups;
}

std::vector<Item> ConsumableInventory::OrderItems() {
  auto groups = ToDictionary();
  // The sorts are stable, so drones of equal price keep the order in which the map holds them.
  std::ranges::stable_sort(groups[Drone], {}, [](const Item& item) {
    return GearOf(item)->BaseStoreInfo().TankShredCurrency().Value();
  });
  std::ranges::stable_sort(groups[UnlimitedEnergy], {},
                           [](const Item& item) { return PassOf(item)->Duration(); });
  std::ranges::stable_sort(groups[Pattern], {}, CustomsOrder);
  std::ranges::stable_sort(groups[Decal], {}, CustomsOrder);

  std::vector<Item> items;
  for (const ConsumableType type : {Drone, CashCoupon, UnlimitedEnergy, Pattern, Decal, TankTrail})
    std::ranges::move(groups[type], std::back_inserter(items));
  return items;
}

bool ConsumableInventory::IsAnyTypeCountNull() {
  auto groups = ToDictionary();
  // Patterns and decals count as one type here: having either is enough.
  return groups[UnlimitedEnergy].empty() || groups[CashCoupon].empty() ||
         (groups[Pattern].empty() && groups[Decal].empty());
}

void ConsumableInventory::Add(Item item) {
  item = Classified(std::move(item));
  // The stored item and the one sent to listeners are both the classified copy.
  _items[item.id] = item;
  Added.Raise(item);
}

bool ConsumableInventory::Remove(const Item& item) {
  // Only the id decides what is erased. `item` must not refer into `_items`, since it is still
  // used after the erase.
  if (!_items.erase(item.id)) return false;
  Removed.Raise(item);
  return true;
}

void ConsumableInventory::Check(const std::vector<Item>& items) const {
  for (const Item& item : items) {
    // Must run while the old content is still there; after Clear every item would look new.
    // Nothing is stored here.
    if (!Contains(item)) NewAdded.Raise(Classified(item));
  }
}

void ConsumableInventory::Clear() {
  // The counting reads `_items`, so it has to come before the clearing.
  CountOldItems();
  _items.clear();
}

void ConsumableInventory::AddBulk(const std::vector<Item>& items) {
  // Without an earlier Clear there are no counts yet, so the present content serves as the
  // starting point.
  if (!itemsById) CountOldItems();
  for (const Item& item : items) {
    ReportArrival(item, itemsById->ValueOr(StackKey(item)).amount);
    Add(item);
  }
  // Raised once for the whole batch, while Added is raised for each item.
  InventoryChanged.Raise();
}

void ConsumableInventory::CountOldItems() {
  TextMap<InventoryItemCounter> counters;
  // OrderItems leaves out expired items and unknown kinds, so these do not count as held.
  for (const Item& item : OrderItems()) {
    InventoryItemCounter& counter = counters[StackKey(item)];
    // Three equal items give an amount of 3, represented by the one that is first in display
    // order.
    if (counter.amount++ == 0) counter.item = item;
  }
  itemsById = std::move(counters);
}

bool ConsumableInventory::HasSoonExpirationTimeItem(const Item& item, TimeSpan span) const {
  // Passes and coupons have no gear and never cause a warning. With a span of one day, gear with
  // 20 hours left qualifies and gear with 30 does not.
  return GearOf(item) && item.expiresAt - ServerClock::Now() <= span &&
         !ProfileHost::Current().TryGetExpiredValue(TabOf(item), item.id);
}

bool ConsumableInventory::HasSoonExpirationTimeItem(TimeSpan span) const {
  return std::ranges::any_of(
      _items, [&](const auto& entry) { return HasSoonExpirationTimeItem(entry.second, span); });
}

bool ConsumableInventory::HasSoonExpirationTimeItem(InventoryTab tab, TimeSpan span) {
  const std::vector<UniqueId> ids = SoonExpiringOn(tab, span);
  if (ids.empty()) return false;
  // Only the first id found is passed on, and only while the inventory screen is on top.
  if (ProfileHost::Current().InventoryScreenOnTop())
    ProfileHost::Current().AddExpireInfo(ids.front());
  return true;
}

bool ConsumableInventory::HasSoonExpirationTimeActivityItem(TimeSpan span) {
  return !SoonExpiringOn(InventoryTab::ActivityItems, span).empty();
}

void ConsumableInventory::UpdateViewedExpriedItems(InventoryTab tab) {
  const std::vector<UniqueId> ids = SoonExpiringOn(tab, TimeSpan::FromDays(1));
  if (!ids.empty()) ProfileHost::Current().AddExpired(tab, ids);
}

std::vector<UniqueId> ConsumableInventory::SoonExpiringOn(InventoryTab tab, TimeSpan span) {
  std::vector<UniqueId> ids;
  // Building the groups can remove spent coupons, which is why this method and its callers are not
  // const.
  for (const auto& [type, items] : ToDictionary()) {
    for (const Item& item : items) {
      // TabOf would put ordinary passes and coupons on the decal tab; the gear test in the second
      // condition keeps them out.
      if (TabOf(item) == tab && HasSoonExpirationTimeItem(item, span)) ids.push_back(item.id);
    }
  }
  return ids;
}

}  // namespace User
