#pragma once

#include "data/store/order.h"
#include "engine/world/event.h"

// A player's open orders. One that is removed while it runs is cancelled.
class OrderCollection : public Tracked {
 public:
  using ClaimableEquality = bool (*)(const IClaimable&, const IClaimable&);

  explicit OrderCollection(ClaimableEquality sameClaimable) : _sameClaimable(sameClaimable) {}

  // Walk a copy of these where a step may add or remove orders.
  const std::vector<OrderPtr>& Items() const { return _orders; }
  auto begin() const { return _orders.begin(); }
  auto end() const { return _orders.end(); }
  int Count() const { return static_cast<int>(_orders.size()); }
  bool Contains(const OrderPtr& order) const;

  bool Add(OrderPtr order);
  bool Remove(OrderPtr order);
  int RemoveWhere(const std::function<bool(const StoreOrder&)>& predicate);
  int RemoveFinished() { return RemoveWhere(&StoreOrder::IsFinished); }
  void Clear();

  // Null when there is none.
  OrderPtr FindByTechNodeId(UniqueId itemId) const;
  OrderPtr FindByTankUpgradeId(UniqueId itemId) const;
  std::vector<OrderPtr> WhichContainsAnyClaimables(const ClaimableList& claimables) const;
  template <class T>
  std::vector<OrderPtr> WhichContainsAnyClaimablesOfType() const {
    const auto isOfType = [](const auto& claimable) {
      return dynamic_cast<const T*>(claimable.get()) != nullptr;
    };
    std::vector<OrderPtr> found = _orders;
    std::erase_if(found, [&](const OrderPtr& order) {
      return std::ranges::none_of(order->Buyable()->Claimables(), isOfType);
    });
    return found;
  }
  // The orders that grant exactly these things.
  std::vector<OrderPtr> WhichContainsAllClaimables(const ClaimableList& claimables) const;

  std::string ToString() const;

  Event<const OrderPtr&> Added, Removed, StateChanged, Finished;

 private:
  size_t CountAmong(const ClaimableList& wanted, const ClaimableList& all) const;

  ClaimableEquality _sameClaimable;
  std::vector<OrderPtr> _orders;
};
