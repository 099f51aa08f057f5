/*
 * Carries one purchase through its states and tells listeners and waiting tasks about it. The
 * steps go through SetState, which runs the listeners and finishes the task once the order is
 * claimed. Fault ends a running task with an exception instead and leaves the state where it was.
 * WaitState covers both outcomes with a state listener and a finish callback.
 */
#include "data/store/order.h"

#include "data/interfaces.h"
#include "data/store/coupons.h"
#include "engine/base/enum_names.h"

namespace {

// The order's exception is passed on to waiting tasks, so an OrderException that nobody reads must
// be acceptable here too.
class WaitTask final : public Framework::ActionTask<> {
  bool ShouldObserveException(const Fault& error) const override {
    return !error.Is<OrderException>() && ActionTask::ShouldObserveException(error);
  }
};

}  // namespace

OrderException::OrderException(OrderError error, std::optional<User::CantBuyReason> reason)
    : engine::Error(fmt::format("{}: {}", EnumName(error), reason ? EnumName(*reason) : "")),
      Error(error),
      BuyerCantBuyReason(reason) {}

StoreOrder::StoreOrder(std::shared_ptr<IBuyable> buyable, ::Currency currency,
                       std::string placement, ::Terms terms)
    : _buyable(std::move(buyable)),
      _currency(currency),
      _placement(std::move(placement)),
      _terms(terms) {}

// Starts in PendingDelivery with the bought time set, so a later Buy throws.
StoreOrder::StoreOrder(std::shared_ptr<IBuyable> buyable, DateTime deliverTime,
                       DateTime deliverTimeNoVip, DateTime boughtTime,
                       std::optional<DateTime> claimedTime)
    : _buyable(std::move(buyable)),
      _state(OrderState::PendingDelivery),
      _boughtTime(boughtTime),
      _deliverTime(deliverTime),
      _deliverTimeNoVip(deliverTimeNoVip),
      _claimedTime(claimedTime) {}

bool StoreOrder::Couponified() const {
  const auto* buyable = dynamic_cast<const ICouponifiable*>(_buyable.get());
  return buyable && buyable->Couponified();
}

// When both times are set they move together, which keeps their difference and thus the result of
// Vip().
void StoreOrder::ReduceDeliveryTime(int seconds) {
  if (_deliverTime) *_deliverTime -= TimeSpan::FromSeconds(seconds);
  if (_deliverTimeNoVip) *_deliverTimeNoVip -= TimeSpan::FromSeconds(seconds);
}

void StoreOrder::SetState(OrderState state) {
  if (state == _state) return;
  // A listener may drop the last other reference to the order; this one keeps it alive until the
  // method returns.
  const auto keepAlive = Shared();
  _state = state;
  // Runs over a copy, because a listener may add another one through WaitState or clear the list
  // through Fault.
  for (const Listener& listener : std::vector(_listeners)) listener(*this);
  // A listener may already have ended the order, and it must not finish twice.
  if (state != OrderState::Claimed || IsFinished()) return;
  _listeners.clear();
  Finish(true);
}

void StoreOrder::Buy(DateTime now, DateTime deliverAt, DateTime deliverNoVipAt) {
  if (_boughtTime) throw InvalidOperationError("Can't change bought time");
  _boughtTime = now;
  _deliverTime = deliverAt;
  _deliverTimeNoVip = deliverNoVipAt;
  // Comes last, so that listeners already see the new times.
  SetState(OrderState::PendingDelivery);
}

void StoreOrder::WillClaim(DateTime now) {
  _claimedTime = now;
  SetState(OrderState::WillClaim);
}

void StoreOrder::Fault(OrderError error, std::optional<User::CantBuyReason> reason) {
  _listeners.clear();
  if (!IsFinished()) Throw(OrderException(error, reason));
}

StoreOrder& StoreOrder::OnStateChanged(Listener listener) {
  _listeners.push_back(std::move(listener));
  return *this;
}

TaskPtr<> StoreOrder::WaitState(OrderState state) {
  const auto wait = Framework::MakeTask<WaitTask>();
  if (!IsFinished() && _state == state) {
    wait->Complete();
    return wait;
  }
  // The listener stays registered after the wait has ended, hence the check before completing it
  // again.
  OnStateChanged([wait, state](const StoreOrder& order) {
    if (order.State() == state && !wait->IsFinished()) wait->Complete();
  });
  // An order that ends first ends the wait too. Waiting for PendingDelivery on an order that is
  // already Delivered completes with the claim, although that state never came again.
  OnFinished([wait](Task<>& order) {
    if (wait->IsFinished()) return;
    order.IsFaulted() ? wait->Throw(order.Exception()) : wait->Complete();
  });
  return wait;
}

std::string StoreOrder::ToString() const {
  const auto* named = dynamic_cast<const INamed*>(_buyable.get());
  return fmt::format("Order [Buyable={}, State={}, Exception={}, UniqueId={}]",
                     named ? named->Name() : "", EnumName(_state),
                     IsFaulted() ? Exception().Message() : "", _uniqueId);
}

bool StoreOrder::ShouldObserveException(const engine::Fault& error) const {
  return !error.Is<OrderException>() && Task::ShouldObserveException(error);
}
