// The only code that talks to the billing plugin. It turns operations into the plugin's calls, and
// the plugin's texts into records:
//   product          name;product id;price            A list joins products with "|".
//   purchase         product id;order id;token
//   purchase result  product id;order id;token;is subscription;expiration;result
//   consume result   product id;order id;success
//   subscription     product id;order id;token;expiration
// An expiration counts milliseconds since 1970.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/fwd.h"
#include "engine/json/json.h"
#include "engine/time/date_time.h"
#include "engine/world/event.h"

namespace ZRV::Modules::IAPModule {

using Texts = std::vector<std::string>;
using TextPairs = std::map<std::string, std::string>;

struct ProductInfo {
  // None, with a warning, for a text without all three fields.
  static std::optional<ProductInfo> DeserializeProductInfo(std::string_view text);

  std::string Name, Sku, Price;
};

// A service. It keeps no purchases of its own.
class AndroidBillingBinding : public Tracked {
 public:
  enum class PurchaseResult {
    SUCCESS = 0,
    SKU_INVALID = 1,
    FAILED = 2,
    PRODUCT_ALREADY_OWNED = 3,
    USER_CANCELED = 5
  };
  struct PurchaseInfo {
    std::string Sku, OrderId, Token;
    bool IsSubscription = false;
    DateTime SubscriptionExpiration;
    // The result's text was malformed, so the payment may have been made all the same.
    bool Unreadable = false;
  };
  struct SubscriptionInfo {
    std::string Sku, OrderId, Token;
    DateTime Expiration;
  };
  struct ConsumeInfo {
    std::string Sku, OrderId;
  };

  // The minimum date, with an error in the log, for a text that is not such a number.
  static DateTime DateFromEpochString(std::string_view text);

  // Call the function for the platform's store first. Before that, no other call is passed to the
  // plugin.
  void Initialize(const Texts& productIds) { Start("Init", {productIds, false}); }
  void InitializeForAmazon(const Texts& productIds) { Start("InitAmazon", {productIds, false}); }
  void InitializeForXiaomi(const std::string& appId, const Texts& consumableIds,
                           const Texts& nonConsumableIds = {}) {
    Start("InitWithXiaomi", {appId, consumableIds, nonConsumableIds, false});
  }
  void InitializeForCafeBazaar(const Texts& productIds) {
    Start("InitWithCafeBazaar", {productIds, false});
  }

  void SetPayload(const TextPairs& payload);
  void SetPlayerId(const std::string& playerId);
  void MarkAsPayingUser() { Call("MarkPayingUser"); }
  bool IsBillingIsAvailable();
  bool IsPayingUser();
  void BuyProduct(const std::string& productId, const std::string& placement,
                  const std::optional<TextPairs>& analytics);
  void BuySubscription(const std::string& productId, const std::string& placement,
                       const std::optional<Texts>& subscriptionIdsToReplace,
                       const std::optional<TextPairs>& analytics);
  void ConsumeProduct(const std::string& productId) { Call("Consume", {productId}); }
  void UpdatePurchases() { Call("UpdatePurchases"); }
  void UpdateProducts() { Call("UpdateProducts"); }
  void ResetSubscriptionExpirations() { Call("ResetSubscriptionExpirations"); }
  std::optional<ProductInfo> GetProduct(const std::string& productId);
  std::optional<std::vector<ProductInfo>> GetProductsList();
  std::optional<PurchaseInfo> GetPurchase(const std::string& productId);

  Event<bool> OnBillingStarted, OnProductsUpdateFinished, OnPurchasesUpdateFinished;
  Event<const PurchaseInfo&, PurchaseResult> OnPurchaseFinished;
  Event<const ConsumeInfo&, bool> OnConsumeFinished;
  Event<const SubscriptionInfo&> OnSubscriptionUpdated;
  Event<const std::string&> OnCancelProduct, OnRefundProduct;

 private:
  void Start(std::string_view method, const Json::Array& arguments);
  std::string Call(std::string_view method, const Json::Array& arguments = {});
  void OnCallback(const std::string& handler, const std::string& text);
  // Each returns false for a malformed text.
  bool Deliver(std::string_view handler, const std::string& text);
  bool DeliverPurchase(const Texts& fields);

  bool _started = false;
};

}  // namespace ZRV::Modules::IAPModule
