/*
 * Keeps the player's items as map entries, each found by the key that `InventoryItemComparer::Key`
 * gives and holding an amount. `Add` settles the new amount through `Set` before it raises events,
 * and the removals change the map before they raise `Removed`, so listeners see the new state. The
 * bulk removals copy the matching entries first, because removing changes the map that would
 * otherwise be walked.
 */
#include "profile/inventory/inventory.h"

#include <fmt/ranges.h>

#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "profile/amounts.h"
#include "profile/inventory/item_reports.h"

namespace User {
namespace {

template <class... Kinds>
bool IsOneOf(const InventoryItem& item) {
  return (dynamic_cast<const Kinds*>(&item) || ...);
}

void RequirePositive(int amount) {
  if (amount < 1) throw RangeError("Amount must be greater than zero", "amount");
}

}  // namespace

// The address serves only as an identity. For an item that is its own key, the entry's shared
// pointer keeps the address from being reused while the key is in the map.
const void* InventoryItemComparer::Key(const InventoryItem& item) {
  if (IsOneOf<TankItem, AmmoItem, PowerUpCardItem, TankCustomsItem>(item))
    return item.Definition().Asset();
  return &item;
}

bool Inventory::Contains(const ItemPtr& item) const {
  return item && _entries.contains(InventoryItemComparer::Key(*item));
}

int Inventory::GetAmount(const InventoryItem& item) const {
  const Entry* entry = _entries.Find(InventoryItemComparer::Key(item));
  return entry ? entry->amount : 0;
}

// The sum is taken in 64 bits, so a huge `amount` cannot wrap round and seem to fit. `item` must
// not be null.
bool Inventory::CanAdd(const ItemPtr& item, int amount) const {
  return item->Limit() >= int64_t{GetAmount(item)} + amount;
}

bool Inventory::Add(ItemPtr item, int amount, bool fromPack, bool isInit) {
  RequirePositive(amount);
  // A full stock stops the player from buying shells, but loses none of those that he is given.
  const bool alwaysFits = IsOneOf<TankCustomsItem>(*item) || (fromPack && IsOneOf<AmmoItem>(*item));
  // Room for a single piece is enough, as the rest is cut off below. With a limit of 10 and 8
  // held, adding 5 stores 10 and returns true; with 10 held it returns false.
  if (!alwaysFits && !CanAdd(item, 1)) return false;
  const int before = GetAmount(item);
  const int after = SaturatingAdd(before, amount);
  Set(item, fromPack ? after : std::min(after, item->Limit()));
  if (!fromPack) Equipped.Raise(item);
  if (!isInit) ReportAddedItem(*item, before, amount);
  Added.Raise(item);
  return true;
}

bool Inventory::AddOrReplace(ItemPtr item) {
  Remove(item);
  return Add(std::move(item));
}

// An existing entry keeps its own object even when an equal one is passed; only the amount
// changes.
void Inventory::Set(ItemPtr item, int amount) {
  Entry& entry = _entries[InventoryItemComparer::Key(*item)];
  // `timed` points into the object that `item` owns, so the two are set together.
  if (!entry.item) entry = {item, dynamic_cast<const IExpirable*>(item.get())};
  entry.amount = amount;
}

bool Inventory::Remove(const ItemPtr& item, int amount) {
  RequirePositive(amount);
  Entry* entry = _entries.Find(InventoryItemComparer::Key(*item));
  if (!entry || entry->amount < amount) return false;
  // An entry must not stay behind with amount 0, because `Contains` tests only whether the key is
  // present.
  if (entry->amount == amount) return RemoveAll(item);
  entry->amount -= amount;
  // The copy keeps the item alive if a listener removes the entry during the event.
  Removed.Raise(ItemPtr(entry->item));
  return true;
}

bool Inventory::RemoveAll(const ItemPtr& item) {
  const void* key = InventoryItemComparer::Key(*item);
  // This copy lets listeners still receive the item after its entry is erased.
  const ItemPtr held = _entries.ValueOr(key).item;
  if (!_entries.erase(key)) return false;
  Removed.Raise(held);
  return true;
}

std::vector<Inventory::ItemPtr> Inventory::Matching(const Predicate& match) const {
  std::vector<ItemPtr> items;
  for (const auto& [key, entry] : _entries) {
    if (match(entry.item)) items.push_back(entry.item);
  }
  return items;
}

std::vector<Inventory::ItemPtr> Inventory::Expired(DateTime now) const {
  std::vector<ItemPtr> items;
  for (const auto& [key, entry] : _entries) {
    if (entry.timed && entry.timed->ExpireTime() < now) items.push_back(entry.item);
  }
  return items;
}

// The result counts entries, not pieces: entries of 5 and 1 become 4 and none, and 2 is returned.
int Inventory::RemoveWhere(const Predicate& match) {
  const std::vector<ItemPtr> items = Matching(match);
  for (const ItemPtr& item : items) Remove(item);
  return static_cast<int>(items.size());
}

int Inventory::RemoveAllWhere(const Predicate& match) {
  const std::vector<ItemPtr> items = Matching(match);
  for (const ItemPtr& item : items) RemoveAll(item);
  return static_cast<int>(items.size());
}

void Inventory::Clear() {
  for (const ItemPtr& item : Items()) RemoveAll(item);
}

std::string Inventory::ToString() const {
  std::vector<std::string> texts;
  for (const auto& [key, entry] : _entries)
    texts.push_back(fmt::format("{} ({})", entry.item->ToString(), entry.amount));
  return fmt::format("Inventory [{}]", fmt::join(texts, ","));
}

}  // namespace User
