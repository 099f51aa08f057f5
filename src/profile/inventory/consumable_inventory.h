#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/definitions/def.h"
#include "engine/world/event.h"
#include "metagame/records/user/inventory_item.h"
#include "profile/inventory/inventory_tab.h"

class TimedGearData;

namespace User {

// The single, timed things that the server keeps for the player: passes, cash coupons, gear that is
// not in use yet. Each has an id of its own. Whatever lists them drops the cash coupons that have
// expired, and leaves out other expired ones.
class ConsumableInventory {
 public:
  using Item = HandlerResponses::UserInventoryItem;
  using ConsumableType = HandlerResponses::ConsumableType;

  // Equal items: those of one definition and duration. The first of them stands for all.
  struct InventoryItemCounter {
    Item item;
    int amount = 0;
  };

  static ConsumableType GetItemTypeById(UniqueId definitionId);
  static ConsumableType GetItemType(const Item& item) { return GetItemTypeById(item.itemId); }
  static std::string GetItemRarity(const Item& item);
  // The definition of a pattern, decal, drone or trail; empty for any other item.
  static Def<TimedGearData> GetGear(const Item& item);

  // Whether the garage shows its entry.
  bool Enabled() const;
  // These count expired ones too.
  bool Empty() const { return _items.empty(); }
  int Count() const { return static_cast<int>(_items.size()); }
  const IdMap<Item>& All() const { return _items; }
  // By the entry's own id; null when there is none.
  const Item* Find(UniqueId id) const { return _items.Find(id); }
  bool Contains(const Item& item) const { return _items.contains(item.id); }

  // In the order in which they are shown. Items of an unknown kind are left out.
  std::vector<Item> OrderItems();
  OrderedMap<ConsumableType, std::vector<Item>> ToDictionary();
  int CountByType(ConsumableType type) { return static_cast<int>(ToDictionary()[type].size()); }
  bool IsAnyTypeCountNull();

  // Fills in the item's kind and rarity. Replaces an item with the same id.
  void Add(Item item);
  bool Remove(const Item& item);

  // To refresh the inventory from the server, call these three in this order.
  void Check(const std::vector<Item>& items) const;
  void Clear();
  void AddBulk(const std::vector<Item>& items);

  // Gear that expires within `span`, of which the player has not been warned yet.
  bool HasSoonExpirationTimeItem(const Item& item, TimeSpan span) const;
  bool HasSoonExpirationTimeItem(TimeSpan span) const;
  bool HasSoonExpirationTimeItem(InventoryTab tab, TimeSpan span);
  bool HasSoonExpirationTimeActivityItem(TimeSpan span);
  // The player has now seen what expires on this tab within a day.
  void UpdateViewedExpriedItems(InventoryTab tab);

  Event<const Item&> Added, Removed;
  Event<const Item&> NewAdded;  // Raised by `Check`.
  Event<> InventoryChanged;     // Raised by `AddBulk`.

 private:
  std::vector<UniqueId> SoonExpiringOn(InventoryTab tab, TimeSpan span);
  void CountOldItems();

  IdMap<Item> _items;
  // What the player held before the refresh.
  std::optional<TextMap<InventoryItemCounter>> itemsById;
};

}  // namespace User
