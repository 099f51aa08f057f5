#pragma once

#include <functional>
#include <memory>
#include <ranges>
#include <string>
#include <vector>

#include "data/item.h"
#include "engine/base/ordered_map.h"
#include "engine/world/event.h"

namespace User {

// Tanks, customs, cards and ammunition are equal if they have the same definition. All other items
// are compared by address.
struct InventoryItemComparer {
  static const void* Key(const InventoryItem& item);
  static bool Equals(const InventoryItem& a, const InventoryItem& b) { return Key(a) == Key(b); }
};

// Everything that the player owns, with a count for each entry, in the order it was added.
class Inventory {
 public:
  using IItem = InventoryItem;
  using IItemPack = ItemPack;
  using ItemPtr = std::shared_ptr<InventoryItem>;
  using Predicate = std::function<bool(const ItemPtr&)>;

  int Count() const { return static_cast<int>(_entries.size()); }
  bool Contains(const ItemPtr& item) const;
  int GetAmount(const InventoryItem& item) const;
  int GetAmount(const ItemPtr& item) const { return item ? GetAmount(*item) : 0; }
  bool CanAdd(const ItemPtr& item, int amount) const;
  bool CanAdd(const ItemPack& pack) const { return CanAdd(pack.Item(), pack.Amount()); }

  // Returns a copy of the list of entries of one kind, so the inventory may change meanwhile.
  template <class T = InventoryItem>
  std::vector<std::shared_ptr<T>> Items() const {
    std::vector<std::shared_ptr<T>> items;
    for (const auto& [key, entry] : _entries) {
      if (auto item = std::dynamic_pointer_cast<T>(entry.item)) items.push_back(std::move(item));
    }
    return items;
  }

  // The first entry of that kind whose definition has the id, or null.
  template <class T = InventoryItem>
  std::shared_ptr<T> Find(UniqueId definitionId) const {
    for (const auto& [key, entry] : _entries) {
      if (entry.item->UniqueId() != definitionId) continue;
      if (auto item = std::dynamic_pointer_cast<T>(entry.item)) return item;
    }
    return nullptr;
  }

  // Returns false if the item is at its limit; customs have no limit. Items from a pack may exceed
  // the limit and are not equipped. Set `isInit` when loading the server's record: it skips
  // analytics and the new-item marks. An amount below 1 is an error, here and in `Remove`.
  bool Add(ItemPtr item, int amount, bool fromPack = false, bool isInit = false);
  bool Add(ItemPtr item, std::same_as<bool> auto isInit) {
    return Add(std::move(item), 1, false, isInit);
  }
  bool Add(ItemPtr item) { return Add(std::move(item), 1); }
  bool Add(const ItemPack& pack, bool isInit = false) {
    return Add(pack.Item(), pack.Amount(), true, isInit);
  }
  bool AddOrReplace(ItemPtr item);
  // Sets the amount without checking the limit or raising an event.
  void Set(ItemPtr item, int amount);

  // Returns false and removes nothing if the player holds fewer.
  bool Remove(const ItemPtr& item, int amount = 1);
  bool TryRemove(const ItemPtr& item, int amount) { return item && Remove(item, amount); }
  bool RemoveAll(const ItemPtr& item);
  // These find the matching entries first, then remove one item of each, or all. They return the
  // number of matching entries.
  int RemoveWhere(const Predicate& match);
  int RemoveAllWhere(const Predicate& match);
  void Clear();

  // The timed items whose end lies before `now`; cheap enough for every frame.
  std::vector<ItemPtr> Expired(DateTime now) const;

  std::string ToString() const;

  Event<const ItemPtr&> Equipped;  // Raised before `Added`, unless from a pack.
  Event<const ItemPtr&> Added, Removed;

 private:
  struct Entry {
    ItemPtr item;
    const IExpirable* timed = nullptr;  // Null unless the item expires.
    int amount = 0;
  };

  std::vector<ItemPtr> Matching(const Predicate& match) const;

  OrderedMap<const void*, Entry> _entries;
};

}  // namespace User
