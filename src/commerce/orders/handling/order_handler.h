#pragma once

#include "commerce/store/store.h"

// The application's answers to the store: it reports each order to the server, claims it there,
// shows the progress of a payment with real money, and restores purchases.
class OrderHandler final : public Component {
 public:
  void RestorePurchases() { Start(DoRestorePurchases()); }
  // A new item of the first pack that is sold as this product, or null.
  static Store::BuyablePtr IapBuyableFactory(const std::string& productId);

 private:
  void OnCreated() override;
  void StoreOrderAdded(const OrderPtr& order);
  void UpdateOnOrderStateChanged(const OrderPtr& order);
  void StoreOrderCompleted(const OrderPtr& order);
  void StoreWillUpdateItems();
  void StoreItemsUpdated(const std::string& error);
  void TellOfOutcome();
  Routine DoRestorePurchases();

  bool _isRestored = false;
};
