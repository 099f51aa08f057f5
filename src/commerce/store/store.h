// The store takes orders from their placing to their claim. See docs/purchases.md. A window buys
// through `App::Purchase` (commerce/orders/purchase.h), which also asks the player and explains a
// failure. The bodies are in commerce/orders/.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/managers.h"
#include "core/analytics/events/progression.h"
#include "data/store/order.h"
#include "profile/fwd.h"

class IapId;

// Asks the server to agree to a purchase before it is paid.
struct IAcknowledger {
  virtual ~IAcknowledger() = default;
  // Ends by setting `Acked` of the item, or by faulting the order.
  virtual void Ack(const OrderPtr& order, IAckable& item) = 0;
};

class Store final : public Component {
 public:
  using Order = StoreOrder;
  using IBuyer = User::LocalProfile;
  using BuyablePtr = std::shared_ptr<IBuyable>;
  using Accelerate = Analytics::Accelerate;
  using Action = std::function<void()>;
  using ClaimCallback = std::function<void(bool claimed)>;
  using BuyableFactory = std::function<BuyablePtr(const std::string& productId)>;

  // Whether a purchase is possible, and if not, why.
  struct Verdict {
    explicit operator bool() const { return error == OrderError::None; }
    OrderError error = OrderError::None;
    std::optional<User::CantBuyReason> reason;
  };

  Store();
  ~Store() override;

  // Called after every connect. Billing is started the first time only.
  void Initialize(std::shared_ptr<IBuyer> buyer, const Json& payload, IAcknowledger* acknowledger,
                  BuyableFactory iapBuyableFactory = {});

  // Prices (prices.cpp).
  BuyableInfo GetBuyableInfo(const IBuyable& item) const;
  Currency GetBestCurrencyForBuyable(const IBuyable& item) const;
  Currency CurrencyPayType(const IBuyable& item) const;
  Currency CurrencyPayTypeCanHasHard(const IBuyable& item) const;
  // The listed price: -1 for real money, -2 for a free product, -3 for none. Labels use `GetDue`.
  int GetCostForBuyable(const IBuyable& item) const;
  // The number of items, and the discount card if the player has chosen one.
  Terms TermsFor(const IBuyable& item, int count = 1) const;
  // The price that the player would pay; none if the item is not sold in this currency.
  std::optional<Due> GetDue(const IBuyable& item, Currency currency, int count = 1) const;
  std::optional<Due> GetDue(const StoreOrder& order) const;
  // What the player has of the currency, as far as it can pay for this item.
  int GetBalance(const IBuyable& item, Currency currency) const;
  bool CanPay(const IBuyable& item, Currency currency, Due due, bool skipHard = false) const;
  // The cheaper copy that the player's coupon makes of the item; null if no coupon applies.
  BuyablePtr Couponfy(const BuyablePtr& item) const;
  int GetBuyablePurchaseCount(const IBuyableLimit& limit) const;
  int GetBuyableRemainingPurchases(const IBuyableLimit& limit) const;

  // Buying (buying.cpp). `Currency::Unknown` stands for the item's best currency.
  // The order is tested in the next frame, so wait for it and read its fault. The count only
  // matters for the packs of `CanBuyMultiple`; the claim of the order grants all of them.
  OrderPtr Buy(BuyablePtr item, Currency currency = Currency::Unknown, std::string placement = {},
               int count = 1);
  // With `skipHard`, the result does not depend on the player's hard currency.
  Verdict CanBuy(IBuyable& item, Currency currency = Currency::Unknown, bool skipHard = false,
                 int count = 1) const;
  std::vector<OrderPtr> GetOrdersForBuyable(IBuyable& item) const;
  static bool NeedAck(const IBuyable& item);
  void CallUpdateOrderSafe(const OrderPtr& order) { UpdateOrder(order); }
  void OnBuyItemRefresh() { BuyItemRefresh.Raise(); }

  // Questions before spending (questions.cpp). Below its threshold, each runs the action at once.
  static bool ShouldDisplayPurchasePopUp(int cost, Currency currency);
  bool ShouldDisplayPurchaseConfirmationPopUp(const IBuyable& item) const;
  bool ShouldDisplayClaimConfirmationPopUp(const StoreOrder& order) const;
  void ConfirmPurchase(const IBuyable& item, Action confirm, Currency currency = Currency::Unknown,
                       int count = 1);
  // The question tells what the player gets, and how many of it.
  void ConfirmPurchase(const std::string& question, int cost, Currency currency, Action confirm);
  // Asks below the threshold too, unless the player has silenced the question.
  static void ConfirmAnyAmount(const std::string& question, int cost, Currency currency,
                               Action confirm);
  // "Do you want to buy “Gold chest”?"
  static std::string QuestionFor(const std::string& name);
  void ConfirmPurchaseHardTankShred(const IBuyable& item, Action confirm, int count = 1);
  void ConfirmClaim(const OrderPtr& order, Action confirm);
  // The handler of the question's check box; true silences the question for the rest of the day.
  static std::function<void(bool)> ShowTip(Currency currency);

  // Claiming and finishing early (claiming.cpp).
  bool CanClaimOrder(const StoreOrder& order, Accelerate accelerate = Accelerate::Null) const;
  void ClaimOrder(const OrderPtr& order, bool skipConfirmation = false, ClaimCallback callback = {},
                  Accelerate accelerate = Accelerate::Null);
  // Grants the contents of a delivered order. For any other it only calls back with false.
  void CompleteOrder(const OrderPtr& order, const ClaimCallback& callback = {});
  void BeginClaim(StoreOrder&) {}
  void ClaimOrderCompleted(const OrderPtr& order) { ClaimOrderFinished.Raise(order); }
  // The hard currency that finishes it now; none for an order that has not been paid.
  std::optional<int> GetOrderClaimCost(const StoreOrder& order,
                                       Accelerate accelerate = Accelerate::Null) const;
  // The same without the chosen card and without a special offer's discount.
  std::optional<int> GetOrderClaimOriginalCost(const StoreOrder& order) const;
  int GetSkipDeliveryCost(TimeSpan remainingTime) const;

  // Delivery times (claiming.cpp). None is ever negative.
  TimeSpan GetOrderDeliveryTime(const StoreOrder& order) const;
  TimeSpan GetOrderNoVipDeliveryTime(const StoreOrder& order) const;
  TimeSpan GetOrderRemainingTime(const StoreOrder& order) const;
  TimeSpan GetOrderRemainingTimeNoVip(const StoreOrder& order) const;
  TimeSpan GetOrderRemainingTimeVip(const StoreOrder& order) const;
  TimeSpan GetActualOrderRemainingTime(const StoreOrder& order) const;
  static DateTime CalculateDeliverTimeVip(DateTime deliverOriginal, DateTime deliverTimeNoVip,
                                          DateTime boughtTime, bool isCommander);

  // Real money (real_money.cpp).
  bool CanMakePayments() const;
  // The price as the platform's store writes it; empty if it knows no such product.
  std::string GetPrice(const IapId& product) const;
  Def<IapId> FindIapId(std::string_view id) const;
  bool HasLoaded(std::string_view id) const;
  static std::optional<std::map<std::string, std::string>> GetAnalyticsData(const IBuyable& item);
  // Asks billing for what the player owns. `WillUpdateItems` and `ItemsUpdated` follow.
  void UpdateItems();
  void ConsumeAllItems();
  OrderPtr CreateOrderForProductId(const std::string& productId);

  // `OrderFinished` is raised for claimed and for failed orders.
  Event<const OrderPtr&> OrderAdded, OrderStateChanged, OrderFinished, ClaimOrderFinished;
  // The client's orders differ from those of the server.
  Event<> SyncError;
  Event<> WillUpdateItems, BuyItemRefresh;
  // The text is empty after a success.
  Event<const std::string&> ItemsUpdated;

 private:
  class RealMoney;

  void OnFrame() override;
  // Null before the first connect, and from the moment at which the profile is replaced.
  IBuyer* Buyer() const;
  void DropBuyer();
  void UpdateOrder(const OrderPtr& order);
  // Returns whether the next step may follow in the same frame.
  bool StepOrder(const OrderPtr& order);
  bool StartPayment(const OrderPtr& order);
  bool TakePayment(StoreOrder& order);
  void StartDelivery(StoreOrder& order);
  std::optional<Due> DueOn(const IBuyable& item, Currency currency, const Terms& terms) const;
  Verdict Check(IBuyable& item, Currency currency, const Terms& terms, bool skipHard) const;
  void FinishEarly(const OrderPtr& order, const ClaimCallback& callback, Accelerate accelerate);
  void UpdateCoupons();

  std::shared_ptr<IBuyer> _buyer;
  std::unique_ptr<Tracked> _buyerListener;
  IAcknowledger* _acknowledger = nullptr;
  std::unique_ptr<RealMoney> _realMoney;
  DateTime _now;  // The server's time at the start of the frame.
};

namespace App {

inline ::Store& Store() { return Get<::Store>(); }

}  // namespace App
