// The store's life, and its step in every frame.
#include "commerce/store/store.h"

#include "app/clock.h"
#include "commerce/orders/real_money.h"
#include "commerce/store/purchase_state.h"
#include "data/packs/coupon_data.h"
#include "data/store/order_collection.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(Store);

Store::Store() : _realMoney(std::make_unique<RealMoney>(*this)) {}
Store::~Store() = default;

// The old buyer is dropped first, so that its orders are cancelled while its own listener is still
// bound. The new buyer must not be null, because its orders are used at once. A fresh
// `_buyerListener` owns the three bindings, so resetting it ends them all without touching other
// listeners of the store.
void Store::Initialize(std::shared_ptr<IBuyer> buyer, const Json& payload,
                       IAcknowledger* acknowledger, BuyableFactory iapBuyableFactory) {
  DropBuyer();
  _buyer = std::move(buyer);
  _acknowledger = acknowledger;
  _now = App::ServerTime();

  _buyerListener = std::make_unique<Tracked>();
  OrderCollection& orders = _buyer->Orders();
  orders.Added.Bind(_buyerListener.get(),
                    [this](const OrderPtr& order) { OrderAdded.Raise(order); });
  orders.StateChanged.Bind(_buyerListener.get(),
                           [this](const OrderPtr& order) { OrderStateChanged.Raise(order); });
  orders.Finished.Bind(_buyerListener.get(), [this](const OrderPtr& order) {
    OrderFinished.Raise(order);
    if (order->Currency() == Currency::Iap) BuyItemRefresh.Raise();
  });
  _realMoney->Initialize(payload, std::move(iapBuyableFactory));
}

// The orders of a replaced profile are cancelled, so that nothing waits for them forever. Orders
// that have been paid continue in the new profile, so no event is raised for them.
void Store::DropBuyer() {
  const std::shared_ptr<IBuyer> old = std::exchange(_buyer, nullptr);
  if (!old) return;
  // This reads the states of the orders, so it must come before they are removed. Otherwise a
  // payment that is still open would not be remembered as abandoned.
  _realMoney->AbandonOrders(old->Orders());
  old->Orders().RemoveWhere(
      [](const StoreOrder& order) { return order.State() < OrderState::PendingDelivery; });
  _buyerListener.reset();
  old->Orders().Clear();
  App::TankPartsUpdateClickCooling() = true;
  App::TankPartsClaimClickCooling() = true;
}

// Returns null as soon as the local profile is another one, even while `_buyer` still holds the
// old profile.
Store::IBuyer* Store::Buyer() const {
  return _buyer == User::LocalProfile::Current() ? _buyer.get() : nullptr;
}

void Store::OnFrame() {
  if (!Buyer()) DropBuyer();
  _realMoney->Update();
  // The copy keeps the buyer alive until the end of the frame, even if updating an order replaces
  // `_buyer`.
  const std::shared_ptr<IBuyer> buyer = _buyer;
  if (!buyer) return;

  _now = App::ServerTime();
  OrderCollection& orders = buyer->Orders();
  // The size is read again on each pass, so an order that is added by an update is still handled
  // in this frame. The copied pointer keeps the order alive during its update. Finished orders are
  // removed after the loop, so that the indexes don't shift.
  for (size_t i = 0; i < orders.Items().size(); ++i) UpdateOrder(OrderPtr(orders.Items()[i]));
  orders.RemoveFinished();
  buyer->Discounts().Update();
  UpdateCoupons();
}

void Store::UpdateCoupons() {
  IBuyer* buyer = Buyer();
  const std::shared_ptr<DiscountCouponItem> coupon = buyer ? buyer->DiscountCoupon() : nullptr;
  // A coupon that expires exactly at `_now` is kept. If the next pending one is null or of another
  // type, the cast gives null and the buyer is left without a coupon.
  if (!coupon || coupon->ExpireTime() >= _now) return;
  buyer->SetDiscountCoupon(std::dynamic_pointer_cast<DiscountCouponItem>(
      buyer->PendingDiscountCoupons().DequeNextValid(_now, coupon.get())));
}
