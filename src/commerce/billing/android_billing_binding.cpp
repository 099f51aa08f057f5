/*
 * Translates between typed billing operations and the plugin's named calls and separated texts.
 * One of the Initialize functions must come first: Start binds the plugin's callback and opens the
 * gate in Call, which until then passes nothing on. Queries parse the plugin's direct answer,
 * while the outcomes of purchases and updates arrive later through OnCallback, and Deliver turns
 * them into events. A malformed text is logged by its handler's name alone.
 */
#include "commerce/billing/android_billing_binding.h"

#include "commerce/billing/billing_plugin.h"
#include "core/device/date_time_extensions.h"
#include "core/device/native_bridge.h"
#include "engine/base/enum_names.h"
#include "engine/base/log.h"
#include "engine/base/strings.h"
#include "engine/world/world.h"

namespace ZRV::Modules::IAPModule {
namespace {

using PurchaseResult = AndroidBillingBinding::PurchaseResult;

// The end of the year 9999.
constexpr int64_t kLastEpochSecond = 253'402'300'799;

// The result has at least one field, even for an empty text, so fields[0] can be read without a
// check. Empty fields are kept: "a;;b" gives three.
Texts FieldsOf(std::string_view text, char separator = ';') {
  Texts fields(1);
  for (const char letter : text) {
    if (letter == separator)
      fields.emplace_back();
    else
      fields.back() += letter;
  }
  return fields;
}

// Ignores case and outer spaces, so " True " is true. Another word gives none rather than false,
// which lets callers tell a malformed flag from a negative one.
std::optional<bool> FlagOf(std::string_view text) {
  const std::string word = ToUpper(Trim(text));
  if (word != "TRUE" && word != "FALSE") return std::nullopt;
  return word == "TRUE";
}

std::optional<PurchaseResult> ResultOf(std::string_view text) {
  // A number is tried first, so "5" gives USER_CANCELED; otherwise the text must be the name of a
  // result.
  if (const auto number = ParseNumber<int>(Trim(text))) return PurchaseResult(*number);
  return ParseEnum<PurchaseResult>(Trim(text), true);
}

Json HashMapOf(const std::optional<TextPairs>& pairs) {
  // Missing pairs are sent as a JSON null, and an empty map as an empty object.
  if (!pairs) return nullptr;
  Json map = Json::Object{};
  for (const auto& [key, value] : AndroidUtils::HashMapFromDictionary(*pairs)) map.Set(key, value);
  return map;
}

}  // namespace

std::optional<ProductInfo> ProductInfo::DeserializeProductInfo(std::string_view text) {
  const Texts fields = FieldsOf(text);
  // Fields after the third are ignored.
  if (fields.size() >= 3) return ProductInfo{fields[0], fields[1], fields[2]};
  Log::Warning("{}", text.empty() ? "IAP: missing or invalid product information from native call"
                                  : "IAP: missing parameters coming from native call");
  return std::nullopt;
}

DateTime AndroidBillingBinding::DateFromEpochString(std::string_view text) {
  const auto milliseconds = ParseNumber<int64_t>(Trim(text));
  // The range is checked before the conversion, as dates end with the year 9999. Division drops
  // the fraction of a second: 1700000000999 becomes second 1700000000.
  if (milliseconds && *milliseconds >= 0 && *milliseconds / 1000 <= kLastEpochSecond)
    return DateTimeExtensions::FromEpoch(*milliseconds / 1000);
  Log::Error("IAP: Couldn't parse to new subscription expiration date to float!");
  return {};
}

void AndroidBillingBinding::Start(std::string_view method, const Json::Array& arguments) {
  // Binds once, however often a start is called, and before the plugin's first call, so that no
  // callback of the start is missed. The flag must also be set before Call, which checks it.
  if (!std::exchange(_started, true))
    Service<BillingPlugin>().Callback.Bind(this, &AndroidBillingBinding::OnCallback);
  Call(method, arguments);
}

std::string AndroidBillingBinding::Call(std::string_view method, const Json::Array& arguments) {
  return _started ? Service<BillingPlugin>().Call(method, arguments) : "";
}

void AndroidBillingBinding::SetPayload(const TextPairs& payload) {
  Call("SetCustomPayload", Json::Array(1, HashMapOf(payload)));
}

void AndroidBillingBinding::SetPlayerId(const std::string& playerId) {
  if (!playerId.empty()) Call("SetCustomPlayerId", {playerId});
}

// A missing or malformed answer counts as false, here and in IsPayingUser.
bool AndroidBillingBinding::IsBillingIsAvailable() { return FlagOf(Call("IsAvailable")) == true; }
bool AndroidBillingBinding::IsPayingUser() { return FlagOf(Call("IsPayingUser")) == true; }

void AndroidBillingBinding::BuyProduct(const std::string& productId, const std::string& placement,
                                       const std::optional<TextPairs>& analytics) {
  Log::Info("Try BuyProduct {}", productId);
  Call("BuyProduct", {productId, placement, HashMapOf(analytics)});
}

void AndroidBillingBinding::BuySubscription(const std::string& productId,
                                            const std::string& placement,
                                            const std::optional<Texts>& subscriptionIdsToReplace,
                                            const std::optional<TextPairs>& analytics) {
  // The plugin takes its arguments by position, with the analytics before the replaced
  // subscriptions, unlike the parameters of this method.
  Call("BuySubscription", {productId, placement, HashMapOf(analytics), subscriptionIdsToReplace});
}

std::optional<ProductInfo> AndroidBillingBinding::GetProduct(const std::string& productId) {
  const std::string text = Call("GetProduct", {productId});
  // The empty answer is caught here, so that a product without an answer does not log a warning.
  return text.empty() ? std::nullopt : ProductInfo::DeserializeProductInfo(text);
}

// None means that the plugin gave no answer. Malformed records are left out with a warning, so
// "A;a;1|B" gives one product and the list may even be empty.
std::optional<std::vector<ProductInfo>> AndroidBillingBinding::GetProductsList() {
  const std::string text = Call("GetProductsList");
  if (text.empty()) return std::nullopt;
  std::vector<ProductInfo> products;
  for (const std::string& record : FieldsOf(text, '|')) {
    if (auto product = ProductInfo::DeserializeProductInfo(record)) products.push_back(*product);
  }
  return products;
}

auto AndroidBillingBinding::GetPurchase(const std::string& productId)
    -> std::optional<PurchaseInfo> {
  const Texts fields = FieldsOf(Call("GetPurchase", {productId}));
  if (fields.size() < 3) return std::nullopt;
  // The answer has only these three fields, so the subscription flag and the expiration keep their
  // defaults.
  return PurchaseInfo{fields[0], fields[1], fields[2]};
}

void AndroidBillingBinding::OnCallback(const std::string& handler, const std::string& text) {
  // The text may hold a purchase token, so it stays out of the log.
  if (!Deliver(handler, text)) Log::Warning("IAP: the text of {} is malformed", handler);
}

// An unknown handler returns true and is ignored without a warning, as is a subscription update
// with an empty text.
bool AndroidBillingBinding::Deliver(std::string_view handler, const std::string& text) {
  const auto raiseFlag = [&](Event<bool>& event) {
    const std::optional<bool> flag = FlagOf(text);
    // A malformed flag is still raised, as false, and the return value then brings the warning.
    event.Raise(flag.value_or(false));  // Callers wait for these events.
    return flag.has_value();
  };
  if (handler == "onBillingStarted") return raiseFlag(OnBillingStarted);
  if (handler == "onProductsUpdateFinished") return raiseFlag(OnProductsUpdateFinished);
  if (handler == "onPurchasesUpdateFinished") return raiseFlag(OnPurchasesUpdateFinished);

  const Texts fields = FieldsOf(text);
  if (handler == "onPurchaseFinished") return DeliverPurchase(fields);
  if (handler == "onConsumeFinished") {
    if (fields.size() < 3 || !FlagOf(fields[2])) return false;
    OnConsumeFinished.Raise({fields[0], fields[1]}, *FlagOf(fields[2]));
  } else if (handler == "onSubscriptionExpirationUpdated" && !text.empty()) {
    if (fields.size() < 4) return false;
    // An unreadable expiration does not stop the event; it carries the minimum date.
    OnSubscriptionUpdated.Raise({fields[0], fields[1], fields[2], DateFromEpochString(fields[3])});
  } else if (handler == "onCancelProduct") {
    OnCancelProduct.Raise(text);
  } else if (handler == "onRefundProduct") {
    OnRefundProduct.Raise(text);
  }
  return true;
}

// An order waits for this callback, so a malformed one is not dropped: it counts as a failure whose
// outcome is unknown.
bool AndroidBillingBinding::DeliverPurchase(const Texts& fields) {
  // The size is checked before the fields are read. "sku;o1;t1;false;0;0" is whole and a SUCCESS,
  // while the same text without its last field is raised as Unreadable. A bad expiration alone
  // does not make a purchase malformed.
  const bool whole = fields.size() >= 6 && FlagOf(fields[3]) && ResultOf(fields[5]);
  if (!whole) {
    OnPurchaseFinished.Raise({.Sku = fields[0], .Unreadable = true}, PurchaseResult::FAILED);
    return false;
  }
  OnPurchaseFinished.Raise(
      {fields[0], fields[1], fields[2], *FlagOf(fields[3]), DateFromEpochString(fields[4])},
      *ResultOf(fields[5]));
  return true;
}

}  // namespace ZRV::Modules::IAPModule
