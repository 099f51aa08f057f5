// An item is a definition plus what its owner knows about this one piece. It copies no value, so it
// sees every override at once. Items are made by their definition's `CreateItem`, and are shared.
#pragma once

#include <limits>
#include <memory>
#include <ranges>

#include "data/identified_definition.h"
#include "data/store/buyable.h"

// Each kind adds `Data()`, its definition by its own type.
class DataItem : public IUniquelyIdentified, public INamed {
 public:
  DataItem(const DataItem&) = delete;
  DataItem& operator=(const DataItem&) = delete;

  const Def<IdentifiedDefinition>& Definition() const { return _definition; }
  ::UniqueId UniqueId() const override { return _definition->UniqueId(); }
  std::string Name() const override { return _definition->AssetName(); }
  virtual std::string ToString() const;

 protected:
  explicit DataItem(Def<IdentifiedDefinition> definition) : _definition(std::move(definition)) {}

  template <class T>
  Def<T> DataAs() const {
    return static_cast<T*>(_definition.get());
  }

 private:
  Def<IdentifiedDefinition> _definition;
};

// What an inventory counts: `User::Inventory::IItem`.
class InventoryItem : public DataItem, public IClaimable {
 public:
  static constexpr int kUnlimited = std::numeric_limits<int>::max();

  // How many of it one inventory may hold.
  virtual int Limit() const = 0;

 protected:
  using DataItem::DataItem;
};

// An item with an amount, as packs deliver them: `User::Inventory::IItemPack`.
class ItemPack : public IClaimable {
 public:
  ItemPack(std::shared_ptr<InventoryItem> item, int amount)
      : _item(std::move(item)), _amount(amount) {}

  const std::shared_ptr<InventoryItem>& Item() const { return _item; }
  int Amount() const { return _amount; }

 private:
  std::shared_ptr<InventoryItem> _item;
  int _amount;
};

// Finds the items of a definition among shared items of any kind. It is the very object that
// counts, not its id: the items of a private copy are not items of the original.
namespace DataItemExtensions {

template <class TData>
auto OfData(std::ranges::viewable_range auto&& items, const Def<TData>& data) {
  return std::views::all(std::forward<decltype(items)>(items)) |
         std::views::transform([](const auto& item) {
           return std::dynamic_pointer_cast<typename TData::Item>(item);
         }) |
         std::views::filter([data](const auto& item) {
           return item && item->Definition().Asset() == data.Asset();
         });
}

template <class TData>
std::shared_ptr<typename TData::Item> FirstOrDefault(
    const auto& items, const Def<TData>& data,
    std::shared_ptr<typename TData::Item> fallback = nullptr) {
  for (const auto& item : OfData(items, data)) return item;
  return fallback;
}

// A new item is not added to `items`.
template <class TData>
std::shared_ptr<typename TData::Item> FirstOrCreate(const auto& items, const Def<TData>& data) {
  if (auto item = FirstOrDefault(items, data)) return item;
  return std::static_pointer_cast<typename TData::Item>(data->CreateItem());
}

}  // namespace DataItemExtensions
