/*
 * Offers the game's purchase interface on top of the billing binding, turning the binding's events
 * into transactions and update events. Initialize comes first: it connects the events, starts the
 * binding, and sends the payload and the player's id. After that, requests go down through the
 * binding, and their outcomes come back through the events set up in ListenToBinding. Before it,
 * most requests are dropped, and the paying-user query answers from the settings.
 */
#include "commerce/billing/iap.h"

#include "app/clock.h"
#include "core/device/player_profile.h"
#include "engine/base/enum_names.h"
#include "engine/base/log.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace ZRV::Modules {
namespace {

constexpr std::string_view kPayingUserKey = "ZRV.Iap.IsPayingUserCache";

IAPModule::AndroidBillingBinding& Bridge() { return Service<IAPModule::AndroidBillingBinding>(); }

}  // namespace

// At the exact moment of expiration the subscription is no longer active.
bool Iap::SubscriptionEvent::IsActive() const { return Expiration > App::UtcNow(); }

// The order matters. Listeners are bound before the start, so that its events are heard, and the
// payload and the player's id follow it, because the binding passes nothing on earlier.
// _initialized only says that the start was requested; its success arrives in InitializedEvent.
void Iap::Initialize(const Texts& itemIds, const TextPairs& payload) {
  if (_initialized) return;
  ListenToBinding();
  Bridge().Initialize(itemIds);
  SetPayload(payload);
  PlayerProfile::PlayerIdChanged().Bind(this, &Iap::UpdatePlayerId);
  UpdatePlayerId();
  _initialized = true;
}

void Iap::ListenToBinding() {
  Binding& bridge = Bridge();
  bridge.OnBillingStarted.Bind(this, [this](bool ok) { InitializedEvent.Raise({ok}); });
  bridge.OnProductsUpdateFinished.Bind(this, [this](bool ok) { ProductsUpdateEvent.Raise({ok}); });
  bridge.OnPurchasesUpdateFinished.Bind(this, [this](bool ok) {
    ItemUpdateEvent.Raise({ok, ok ? "" : "The purchases could not be updated"});
  });
  bridge.OnPurchaseFinished.Bind(this, &Iap::OnPurchaseFinished);
  // A cancellation from the plugin goes out as a PurchaseEvent too, so listeners need only one
  // path for the end of a purchase.
  bridge.OnCancelProduct.Bind(this, [this](const std::string& productId) {
    Transaction cancelled;
    cancelled.ProductSku = productId;
    cancelled.Error = TransactionError::Cancel;
    PurchaseEvent.Raise(cancelled);
  });
  bridge.OnSubscriptionUpdated.Bind(this, [this](const Binding::SubscriptionInfo& info) {
    SubscriptionUpdateEvent.Raise({info.Sku, info.Expiration});
  });
  bridge.OnConsumeFinished.Bind(this, [this](const Binding::ConsumeInfo& info, bool ok) {
    ConsumeEvent.Raise({{ok}, info.Sku, info.OrderId});
  });
}

void Iap::OnPurchaseFinished(const Binding::PurchaseInfo& info, Binding::PurchaseResult result) {
  Transaction transaction;
  transaction.Success = result == Binding::PurchaseResult::SUCCESS;
  transaction.Quantity = 1;
  transaction.ProductSku = info.Sku;
  transaction.Id = info.OrderId;
  transaction.IsSubscription = info.IsSubscription;
  transaction.SubscriptionExpiration = info.SubscriptionExpiration;
  // Marks the failures that may hide a real purchase. An unreadable result arrives as FAILED and
  // gives Fail with Unsettled set, as PRODUCT_ALREADY_OWNED does; USER_CANCELED with a readable
  // text gives Cancel without it.
  transaction.Unsettled =
      info.Unreadable || result == Binding::PurchaseResult::PRODUCT_ALREADY_OWNED;
  if (!transaction.Success) {
    const bool cancelled = result == Binding::PurchaseResult::USER_CANCELED;
    transaction.ErrorMessage = EnumName(result);
    transaction.Error = cancelled ? TransactionError::Cancel : TransactionError::Fail;
    Log::Warning("IAP error: Puchase failed with error {}", transaction.ErrorMessage);
  }
  PurchaseEvent.Raise(transaction);
}

bool Iap::CanMakePayments() const { return _initialized && Bridge().IsBillingIsAvailable(); }
void Iap::SetPayload(const TextPairs& payload) { Bridge().SetPayload(payload); }
void Iap::UpdatePlayerId() { Bridge().SetPlayerId(PlayerProfile::PlayerId()); }

void Iap::Buy(const std::string& itemId, const std::string& placement, int quantity,
              const std::optional<TextPairs>& analytics) {
  // This check comes first, so a call before Initialize is only logged, whatever the quantity, and
  // raises no PurchaseEvent. Afterwards, a quantity other than 1 throws.
  if (!_initialized)
    return Log::Warning("IAP: Buy failed for notInitialized {} {} {}", itemId, placement, quantity);
  if (quantity != 1)
    throw NotSupportedError("IAP Exception: Buying in quantity is not supported in Android!");
  Bridge().BuyProduct(itemId, placement, analytics);
}

void Iap::BuySubscription(const std::string& itemId, const std::string& placement,
                          const std::optional<Texts>& subscriptionIdsToReplace,
                          const std::optional<TextPairs>& analytics) {
  // Before Initialize the request is dropped without a log entry or an event.
  if (_initialized)
    Bridge().BuySubscription(itemId, placement, subscriptionIdsToReplace, analytics);
}

void Iap::ConsumeItem(const std::string& itemId) {
  if (_initialized) Bridge().ConsumeProduct(itemId);
}

bool Iap::HasProduct(const std::string& itemId) const {
  // Needs no check of _initialized: a binding that has not started gives no purchase, hence false.
  return Bridge().GetPurchase(itemId).has_value();
}

std::optional<std::string> Iap::GetItemPrice(const std::string& itemId) const {
  // Before Initialize the optional has a value, whereas a product the binding cannot find gives
  // none. A caller cannot take has_value as proof of a known product.
  if (!_initialized) return "";
  return Bridge().GetProduct(itemId).transform([](const ProductInfo& info) { return info.Price; });
}

std::optional<std::vector<Iap::ProductInfo>> Iap::GetProductsList() const {
  return _initialized ? Bridge().GetProductsList() : std::nullopt;
}

void Iap::UpdateItems() {
  if (_initialized) Bridge().UpdatePurchases();
}

void Iap::UpdateProducts() {
  if (_initialized) Bridge().UpdateProducts();
}

// Makes the same call as UpdateItems, but leaves it to the binding to drop a request that comes
// too early.
void Iap::UpdateSubscription() { Bridge().UpdatePurchases(); }

void Iap::ResetSubscriptionExpirations() {
  if (_initialized) Bridge().ResetSubscriptionExpirations();
}

bool Iap::IsPayingUser() const {
  Settings& settings = Service<Settings>();
  // Only the key's presence counts here, not its value. That is why a negative answer is not
  // stored below: writing 0 would create the key and read as paying at the next launch. Once
  // initialized, the plugin's answer decides, even if the key exists.
  if (!_initialized) return settings.HasKey(kPayingUserKey);
  const bool paying = Bridge().IsPayingUser();
  if (paying) settings.SetInt(kPayingUserKey, 1);
  return paying;
}

void Iap::MarkAsPayingUser() {
  // Skips the call for a player already known as paying. The key in the settings is not written
  // here but by a later IsPayingUser that gets a positive answer.
  if (!IsPayingUser()) Bridge().MarkAsPayingUser();
}

}  // namespace ZRV::Modules
