#pragma once

#include <array>
#include <set>

#include "commerce/billing/iap.h"
#include "commerce/store/store.h"

class OrderCollection;

// The store's side of billing: it starts payments, and matches billing's transactions to orders.
class Store::RealMoney : public Tracked {
 public:
  explicit RealMoney(Store& store) : _store(store) {}

  void Initialize(const Json& payload, BuyableFactory factory);
  // Once a frame, also without a buyer.
  void Update();

  bool Ready() const { return _ready; }
  bool CanSell(const BuyableInfo& price) const;
  void StartPayment(const StoreOrder& order);
  // True, once, when billing has reported the order's payment.
  bool TakeTransaction(const StoreOrder& order);
  // The buyer has been replaced, and these orders are about to be cancelled.
  void AbandonOrders(const OrderCollection& orders);

  void UpdateItems();
  OrderPtr CreateOrderForProductId(const std::string& productId);

 private:
  using Iap = ZRV::Modules::Iap;

  void OnInitialized(const Iap::IapEvent& event);
  void OnItemsUpdated(const Iap::IapEvent& event);
  void OnPaid(const Iap::Transaction& transaction);
  void OnNotPaid(const Iap::Transaction& transaction);
  bool WaitsForChest(const StoreOrder& order);
  OrderPtr OrderWaitingFor(const std::optional<std::string>& productId) const;

  Store& _store;
  BuyableFactory _iapBuyableFactory;
  Iap::TextPairs _iapPayload;
  bool _initialized = false, _ready = false;
  // Paid, and waiting for the next step of their orders.
  std::vector<Iap::Transaction> _succeededTransactions;
  std::set<std::string> _seenTransactions;
  // The products whose orders a reconnect has cancelled while their payment was open.
  std::set<std::string> _abandonedProducts;
  // The second is set when something that was paid for has not been shown to the player, such as a
  // pack's chest.
  bool _chestHasCome = false, _missesGoods = false;
  // What promotions added to the pack when the last payment began.
  std::array<bool, 3> _extras{};
  RealTime _lastPaymentTime;
  // Each waits until no connect is under way, because that one may have fetched its profile
  // already.
  bool _owesResync = false, _owesRestore = false;
  // The next restore is the second try of one that has failed. There is no third.
  bool _restoresAgain = false;
};
