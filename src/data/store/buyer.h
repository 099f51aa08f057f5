// Whom the store sells to. `Store` aliases the names.
#pragma once

#include <memory>
#include <string>

#include "data/store/coupons.h"
#include "data/store/discount_offer.h"
#include "engine/base/expected.h"
#include "engine/base/ordered_map.h"

class DiscountCouponItem;
class OrderCollection;
class StoreOrder;

// The player's profile, as the store sees it.
struct IBuyer {
  virtual ~IBuyer() = default;

  virtual UniqueId Id() const = 0;
  virtual bool HasVip() const = 0;

  // The four balances have no call that adds or subtracts: a caller reads the balance, works out
  // the new one and sets that, so paying 50 out of 120 sets 70.
  virtual int SoftCurrency() const = 0;
  virtual void SetSoftCurrency(int amount) = 0;
  virtual int HardCurrency() const = 0;
  virtual void SetHardCurrency(int amount) = 0;
  virtual int TankShredCurrency() const = 0;
  virtual void SetTankShredCurrency(int amount) = 0;
  virtual int PointCurrency() const = 0;
  virtual void SetPointCurrency(int amount) = 0;
  // Tech points depend on the buyable, so they come as an object for it and not as one balance.
  virtual std::shared_ptr<ITechPoints> GetTechPoints(const IBuyable& buyable) = 0;
  virtual int GetTokenDataAmount(UniqueId id) const = 0;
  virtual bool SetTokenDataAmount(UniqueId id, UniqueId comId, int changeNumber,
                                  const StoreOrder* order) = 0;

  // Returned by reference, so callers add and clear offers in place.
  virtual DiscountCollection& Discounts() = 0;
  virtual std::shared_ptr<DiscountCouponItem> DiscountCoupon() const = 0;
  virtual void SetDiscountCoupon(std::shared_ptr<DiscountCouponItem> coupon) = 0;
  // Taking a coupon from this queue removes it there, so the caller must store the one it gets, or
  // it is lost.
  virtual ExpirableCouponQueue& PendingDiscountCoupons() = 0;
  virtual UniqueId DiscountCashCouponId() const = 0;
  virtual void SetDiscountCashCouponId(UniqueId id) = 0;
  // This is a copy: changing it changes no price of the buyable.
  virtual BuyableInfo GetBuyableInfo(const IBuyable& buyable) const = 0;

  // Fails with the reason.
  virtual Expected<> CanBuy(IBuyable& buyable) const = 0;
  virtual void Claim(IBuyable& buyable) = 0;
  virtual OrderCollection& Orders() = 0;
  virtual OrderedMap<UniqueId, int>& PurchaseCounts() = 0;
  virtual TimeSpan MinTimeToClaim() const = 0;
};

// Asks the server to acknowledge a purchase.
struct IAcknowledger {
  virtual ~IAcknowledger() = default;
  // The shared pointers let an implementation keep both objects alive until the server has
  // answered.
  virtual void Ack(const std::shared_ptr<StoreOrder>& order,
                   const std::shared_ptr<IAckable>& ackable) = 0;
};
