// The one routine by which windows buy: it asks the player, places the order, waits for the
// payment, and explains a failure. See docs/purchases.md.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "data/store/order.h"
#include "ui/kit/price_button.h"

class PackItemData;

// What the player is asked before the order is placed.
enum class Ask {
  Never,
  // The store's question, from a threshold on.
  ByAmount,
  // Only before points are spent.
  Points,
  // Like `Points`, and first the popup for a pack that is reserved to subscribers.
  Subscriber,
  // Like `Subscriber`, and also before a free product is taken. Store cards ask this way.
  FreeItem
};

struct PurchaseRequest {
  using Handler = std::function<void(const OrderPtr&)>;

  std::shared_ptr<IBuyable> item;
  // `Unknown` takes the item's best currency, or points while the point mode is on.
  Currency currency = Currency::Unknown;
  int count = 1;
  Ask ask = Ask::ByAmount;
  // Names the caller in analytics.
  std::string source;
  // Whether a lack of currency opens the currency alert or the tip about points.
  bool showShortage = true;
  // Called first if the purchase fails. Returns true if it has explained the failure to the player.
  std::function<bool(const StoreOrder&)> explains;
  // `placed` runs when the player has agreed. Exactly one of the others follows: `paid` (an item
  // without delivery time has been claimed by then) or `failed`.
  Handler placed, paid, failed;
};

// Why the order has failed; `None` unless the store has refused it.
OrderError ErrorOf(const StoreOrder& order);

// How many percent a price's discount takes off; 0 without one.
int PercentOff(const CurrencyValue& price);

namespace App {

// The handlers run only while `owner` exists, so they may capture it. Nothing else depends on them:
// the order's claim grants every pack of the count and a promotion's bonus, and uses up the coupon.
// A failure is reported to analytics. A request for an item that is still being bought, or was
// ordered a moment ago, is ignored.
void Purchase(Tracked* owner, PurchaseRequest request);
// True from the order's placing to its payment or failure.
bool IsBuying(const IBuyable& item);

// Tells the player that he can't pay `price`. For soft and hard currency, opens the currency alert;
// for points, the tip about points; for other currencies, a message.
void ShowShortage(Currency currency, int price, std::string source);
// The same for an order that has failed for lack of currency.
void ShowShortage(const StoreOrder& order, std::string source = {});

// What a price button shows for this purchase: the amount that would be charged, the price before
// discounts, the VIP's crown, and whether the player can pay.
ui::PriceLook PriceLookOf(const IBuyable& item, Currency currency = Currency::Unknown,
                          int count = 1);

// Buys a pack without a question, with points in the point mode. `finished` gets the wait for the
// payment. `result` gets the finished order, or null if the player lacks the points.
void BuyPack(Def<PackItemData> pack, std::function<void(Framework::Task<>&)> finished = {},
             PurchaseRequest::Handler result = {});

}  // namespace App
