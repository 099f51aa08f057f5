#pragma once

#include "commerce/billing/android_billing_binding.h"

namespace ZRV::Modules {

// The game's one entry to purchases for real money; a service. It keeps no products or purchases:
// every question goes to the billing plugin.
class Iap : public Tracked {
 public:
  using ProductInfo = IAPModule::ProductInfo;
  using Texts = IAPModule::Texts;
  using TextPairs = IAPModule::TextPairs;

  enum class TransactionError { None, Cancel, Fail };

  struct IapEvent {
    bool Success = false;
    std::string ErrorMessage;
  };
  struct ProductEvent : IapEvent {
    std::string ProductSku, TransactionId;
  };
  struct Transaction : ProductEvent {
    std::string Id;  // The order's id at the platform's store.
    int Quantity = 0;
    TransactionError Error = TransactionError::None;
    bool IsSubscription = false;
    DateTime SubscriptionExpiration;
    // The payment counts as failed, but it may have been made. Only billing and the server know
    // this.
    bool Unsettled = false;
  };
  struct SubscriptionEvent {
    bool IsActive() const;

    std::string Sku;
    DateTime Expiration;
  };

  // Only the first call has an effect. Bind to the events before it.
  void Initialize(const Texts& itemIds, const TextPairs& payload);
  bool Initialized() const { return _initialized; }
  bool CanMakePayments() const;

  // The payload goes along with every payment.
  void SetPayload(const TextPairs& payload);
  void UpdatePlayerId();

  // `PurchaseEvent` tells the outcome. A quantity other than 1 raises an error.
  void Buy(const std::string& itemId, const std::string& placement, int quantity,
           const std::optional<TextPairs>& analytics = {});
  void BuySubscription(const std::string& itemId, const std::string& placement,
                       const std::optional<Texts>& subscriptionIdsToReplace = {},
                       const std::optional<TextPairs>& analytics = {});
  void ConsumeItem(const std::string& itemId);

  // Whether the player owns it: bought, and not consumed.
  bool HasProduct(const std::string& itemId) const;
  // Empty before `Initialize`, and none for a product that the plugin does not have.
  std::optional<std::string> GetItemPrice(const std::string& itemId) const;
  std::optional<std::vector<ProductInfo>> GetProductsList() const;

  void UpdateItems();
  void UpdateProducts();
  void UpdateSubscription();
  void ResetSubscriptionExpirations();

  bool IsPayingUser() const;
  void MarkAsPayingUser();

  Event<const IapEvent&> InitializedEvent, ItemUpdateEvent, ProductsUpdateEvent;
  Event<const Transaction&> PurchaseEvent;
  Event<const SubscriptionEvent&> SubscriptionUpdateEvent;
  Event<const ProductEvent&> ConsumeEvent;

 private:
  using Binding = IAPModule::AndroidBillingBinding;

  void ListenToBinding();
  void OnPurchaseFinished(const Binding::PurchaseInfo& info, Binding::PurchaseResult result);

  bool _initialized = false;
};

}  // namespace ZRV::Modules
