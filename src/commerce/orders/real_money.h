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
  // Transactions that have been paid, but that their orders have not handled yet.
  std::vector<Iap::Transaction> _succeededTransactions;
  std::set<std::string> _seenTransactions;
  // The products whose orders a reconnect has cancelled while their payment was open.
  std::set<std::string> _abandonedProducts;
  // `_chestHasCome`: the contents of the chest have arrived. `_missesGoods`: the player has paid
  // for something that he has not been shown yet.
  bool _chestHasCome = false, _missesGoods = false;
  // The extras of the pack when the last payment began.
  std::array<bool, 3> _extras{};
  RealTime _lastPaymentTime;
  // A new profile or a restore is necessary. Both wait until no connect is running, because that
  // connect may have loaded its profile too early.
  bool _owesResync = false, _owesRestore = false;
  // The next restore is the only repetition of one that has failed.
  bool _restoresAgain = false;
};
