/*
 * Holds the open orders, each once, and passes their state changes and endings on as its own
 * events. Add subscribes to an order; Remove takes it out, disposes it and raises Removed, and the
 * bulk removals go through Remove as well. The searches filter the list with Where, and those by
 * claimables compare through CountAmong with the function given to the constructor.
 */
#include "data/store/order_collection.h"

#include <fmt/ranges.h>

#include "data/tanks/tank_upgrades.h"

namespace {

std::vector<OrderPtr> Where(const std::vector<OrderPtr>& orders, auto accepts) {
  std::vector<OrderPtr> found;
  for (const OrderPtr& order : orders) {
    if (accepts(*order)) found.push_back(order);
  }
  return found;
}

OrderPtr First(const std::vector<OrderPtr>& orders) {
  return orders.empty() ? nullptr : orders.front();
}

}  // namespace

bool OrderCollection::Contains(const OrderPtr& order) const {
  return std::ranges::count(_orders, order) > 0;
}

bool OrderCollection::Add(OrderPtr order) {
  if (Contains(order)) return false;
  _orders.push_back(order);
  // The order owns this listener, so a strong pointer to itself would form a cycle and keep it
  // alive. The collection is tested because the order can outlive it.
  order->OnStateChanged([self = Ref(this), weak = std::weak_ptr(order)](StoreOrder&) {
    if (self) self->StateChanged.Raise(weak.lock());
  });
  order->OnFinished(
      this, [this, weak = std::weak_ptr(order)](StoreOrder&) { Finished.Raise(weak.lock()); });
  Added.Raise(order);
  return true;
}

// Taken by value, so the order survives even if the caller passed a reference to an element of the
// list.
bool OrderCollection::Remove(OrderPtr order) {
  // The order leaves the list before Dispose and Removed run other code, so a nested Remove of it
  // just returns false.
  if (std::erase(_orders, order) == 0) return false;
  order->Dispose();
  Removed.Raise(order);
  return true;
}

int OrderCollection::RemoveWhere(const std::function<bool(const StoreOrder&)>& predicate) {
  // Collected first, since Remove erases from the list and would invalidate a walk over it.
  const std::vector<OrderPtr> going = Where(_orders, std::cref(predicate));
  for (const OrderPtr& order : going) Remove(order);
  return static_cast<int>(going.size());
}

void OrderCollection::Clear() {
  RemoveWhere([](const StoreOrder&) { return true; });
}

OrderPtr OrderCollection::FindByTechNodeId(UniqueId itemId) const {
  return First(Where(_orders, [&](const StoreOrder& order) {
    const auto* buyable = dynamic_cast<const IUniquelyIdentified*>(order.Buyable().get());
    return buyable && buyable->UniqueId() == itemId;
  }));
}

OrderPtr OrderCollection::FindByTankUpgradeId(UniqueId itemId) const {
  return First(Where(_orders, [&](const StoreOrder& order) {
    const ClaimableList granted = order.Buyable()->Claimables();
    // Only the first claimable counts; an upgrade further back in the list is not found.
    if (granted.empty()) return false;
    const auto* upgrade = dynamic_cast<const BuyablePartUpgrade*>(granted.front().get());
    return upgrade && upgrade->PartUpgrade().UniqueId() == itemId;
  }));
}

std::vector<OrderPtr> OrderCollection::WhichContainsAnyClaimables(
    const ClaimableList& claimables) const {
  return Where(_orders, [&](const StoreOrder& order) {
    return CountAmong(claimables, order.Buyable()->Claimables()) > 0;
  });
}

std::vector<OrderPtr> OrderCollection::WhichContainsAllClaimables(
    const ClaimableList& claimables) const {
  return Where(_orders, [&](const StoreOrder& order) {
    const ClaimableList granted = order.Buyable()->Claimables();
    // Both directions are needed: asked for A, an order of A and B passes the first count with 1
    // of 1 but fails the second with 1 of 2. Order and repetition do not matter.
    return CountAmong(claimables, granted) == claimables.size() &&
           CountAmong(granted, claimables) == granted.size();
  });
}

// Counts elements of `wanted`, not matching pairs. A null entry matches nothing, so a list with
// one cannot pass as fully contained.
size_t OrderCollection::CountAmong(const ClaimableList& wanted, const ClaimableList& all) const {
  return std::ranges::count_if(wanted, [&](const auto& one) {
    return std::ranges::any_of(
        all, [&](const auto& other) { return one && other && _sameClaimable(*one, *other); });
  });
}

std::string OrderCollection::ToString() const {
  std::vector<std::string> texts;
  for (const OrderPtr& order : _orders) texts.push_back(order->ToString());
  return fmt::format("OrderCollection [{}]", fmt::join(texts, ","));
}
