#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/tasks/task.h"
#include "core/types/currency.h"
#include "data/store/buyable.h"
#include "data/store/due.h"
#include "engine/world/event.h"

enum class OrderState {
  RequestAck,
  WaitingAck,
  RequestPayment,
  WaitingPayment,
  PendingDelivery,
  Delivered,
  WillClaim,
  Claimed
};

enum class OrderError {
  None,
  CurrencyNotAvailable,
  NotEnoughCurrency,
  NotAvailable,
  BuyerCantBuy,
  ClaimablePending,
  Canceled,
  AckMismatch
};

namespace User {
enum class CantBuyReason {
  BuyableRankLocked,
  DuplicatedClaimable,
  ClaimableRankLocked,
  AlreadyOnInventory,
  TankBusy,
  UnknownClaimable
};
}

// Why a purchase failed. It is an outcome, so nobody has to read it.
struct OrderException : engine::Error {
  explicit OrderException(OrderError error, std::optional<User::CantBuyReason> reason = {});

  OrderError Error;
  std::optional<User::CantBuyReason> BuyerCantBuyReason;
};

// `Store::Order`: one purchase, as a task that completes with the claim. The store moves it from
// state to state; it only records. Made with `MakeTask`. All times are the server's.
class StoreOrder final : public Framework::Task<> {
 public:
  using Listener = std::function<void(StoreOrder&)>;

  StoreOrder(std::shared_ptr<IBuyable> buyable, ::Currency currency, std::string placement = {},
             ::Terms terms = {});
  // A delivery that is running on the server.
  StoreOrder(std::shared_ptr<IBuyable> buyable, DateTime deliverTime, DateTime deliverTimeNoVip,
             DateTime boughtTime, std::optional<DateTime> claimedTime = {});

  ::UniqueId UniqueId() const { return _uniqueId; }
  void SetUniqueId(::UniqueId id) { _uniqueId = id; }
  const std::shared_ptr<IBuyable>& Buyable() const { return _buyable; }
  ::Currency Currency() const { return _currency; }
  const ::Terms& Terms() const { return _terms; }
  // Where the purchase started.
  const std::string& Placement() const { return _placement; }
  void SetPlacement(std::string placement) { _placement = std::move(placement); }
  bool Couponified() const;
  // Whether VIP has shortened the delivery.
  bool Vip() const {
    return _deliverTimeNoVip.value_or(DateTime()) > _deliverTime.value_or(DateTime());
  }

  std::optional<DateTime> BoughtTime() const { return _boughtTime; }
  std::optional<DateTime> DeliverTime() const { return _deliverTime; }
  void SetDeliverTime(std::optional<DateTime> time) { _deliverTime = time; }
  std::optional<DateTime> DeliverTimeNoVip() const { return _deliverTimeNoVip; }
  void SetDeliverTimeNoVip(std::optional<DateTime> time) { _deliverTimeNoVip = time; }
  std::optional<DateTime> ClaimedTime() const { return _claimedTime; }
  void SetClaimedTime(std::optional<DateTime> time) { _claimedTime = time; }
  void ReduceDeliveryTime(int seconds);

  OrderState State() const { return _state; }
  void SetState(OrderState state);
  void WaitAck() { SetState(OrderState::WaitingAck); }
  void RequestPayment() { SetState(OrderState::RequestPayment); }
  void WaitPayment() { SetState(OrderState::WaitingPayment); }
  // A second time is an error.
  void Buy(DateTime now, DateTime deliverAt, DateTime deliverNoVipAt);
  void Deliver() { SetState(OrderState::Delivered); }
  void WillClaim(DateTime now);
  void Claim() { SetState(OrderState::Claimed); }
  // Records the error, but keeps the state.
  void Fault(OrderError error, std::optional<User::CantBuyReason> reason = {});

  // Listeners are dropped when the order ends.
  StoreOrder& OnStateChanged(Listener listener);
  // Ends at the next change into the state, or as the order ends; at once when it is in that state.
  TaskPtr<> WaitState(OrderState state);
  TaskPtr<> WaitBought() { return WaitState(OrderState::PendingDelivery); }

  std::string ToString() const;

 private:
  bool ShouldObserveException(const engine::Fault& error) const override;
  void OnDisposed() override { _listeners.clear(); }

  ::UniqueId _uniqueId;
  std::shared_ptr<IBuyable> _buyable;
  ::Currency _currency = ::Currency::Unknown;
  std::string _placement;
  ::Terms _terms;
  OrderState _state = OrderState::RequestAck;
  std::optional<DateTime> _boughtTime, _deliverTime, _deliverTimeNoVip, _claimedTime;
  std::vector<Listener> _listeners;
};

using OrderPtr = std::shared_ptr<StoreOrder>;
// The event by which a window reports the outcome of a purchase to its controls.
using PurchaseEvent = Event<const OrderPtr&>;
