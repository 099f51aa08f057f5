/*
 * Answers the billing plugin's calls on the device itself, with text in and text out, and keeps
 * purchases as JSON in the settings. A purchase goes from the sheet to `Pay`, which stores it, to
 * `Send`, which posts it to the server, and to `Finish`, which tells the game the outcome. A
 * stored purchase that still has its payload is one the server has not answered; one with a null
 * payload has been granted. `Init` has to come before questions about products, because it fills
 * the list that they are checked against.
 */
#include "commerce/billing/local_billing.h"

#include "app/overlays.h"
#include "app/session.h"
#include "commerce/billing/billing_sheet.h"
#include "data/catalogue.h"
#include "data/store/iap_id.h"
#include "engine/fields/mapping.h"
#include "engine/net/web_request.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "ui/build.h"

namespace {

constexpr std::string_view kOwnedKey = "LocalBilling.Owned", kHasPaidKey = "LocalBilling.HasPaid";
constexpr double kReportTimeout = 20;

Def<IapId> ShippedProduct(std::string_view product) {
  const auto& all = Catalogue::Current().iapIds;
  const auto found = std::ranges::find(all, product, [](const auto& id) { return id->ToString(); });
  return found == all.end() ? nullptr : *found;
}

std::string DollarText(const IapId& product) {
  return fmt::format("${:.2f}", product.ExpectedPriceDollars());
}

// The parameters are values because the coroutine outlives the call that starts it. The plugin is
// tested after the wait, since it may be gone by then.
Routine RaiseInNextFrame(Ref<BillingPlugin> plugin, std::string handler, std::string text) {
  co_await NextFrame{};
  if (plugin) plugin->Callback.Raise(handler, text);
}

}  // namespace

LocalBilling& LocalBilling::Install(ServerUrl serverUrl) {
  const auto billing = std::make_shared<LocalBilling>(std::move(serverUrl));
  World::Current().Provide<BillingPlugin>(billing);
  return *billing;
}

// Questions return their answer at once. The other methods return an empty string, and those that
// have something to tell do so later through `Answer`. An unknown method also gives an empty
// string.
std::string LocalBilling::Call(std::string_view method, const Json::Array& arguments) {
  const Json first = arguments.empty() ? Json() : arguments.front();
  const std::string& product = first.AsString();
  Settings& settings = Service<Settings>();

  if (method == "IsAvailable") return "true";
  // Only the presence of the key counts, not the number stored under it.
  if (method == "IsPayingUser") return settings.HasKey(kHasPaidKey) ? "true" : "false";
  if (method == "GetProduct") return ProductText(product);
  if (method == "GetProductsList") {
    std::string list;
    for (const std::string& id : _products) list += (list.empty() ? "" : "|") + ProductText(id);
    return list;
  }
  if (method == "GetPurchase") {
    // The order id fills two fields: product "p" with order "o" gives "p;o;o".
    const auto owned = OwnedPurchaseOf(product);
    return owned ? fmt::format("{0};{1};{1}", product, owned->orderId) : "";
  }

  if (method == "Init") {
    // A list that cannot be read counts as empty, and then `ProductText` knows no product.
    _products = FromJson<std::vector<std::string>>(first).value_or(std::vector<std::string>());
    Answer("onBillingStarted", "true");
    // When the game starts, it restores all purchases that have not been consumed. Subscriptions
    // are never consumed, so unanswered ones are reported here.
    for (const Purchase& left : Owned())
      if (left.subscription && !left.payload.IsNull()) Finish(left, "PRODUCT_ALREADY_OWNED");
  } else if (method == "SetCustomPayload") {
    _payload = first;
  } else if (method == "MarkPayingUser") {
    settings.SetInt(kHasPaidKey, 1);
  } else if (method == "BuyProduct" || method == "BuySubscription") {
    OpenSheet(product, method == "BuySubscription");
  } else if (method == "Consume") {
    Consume(product);
  } else if (method == "UpdatePurchases") {
    Restore(Owned(), true);
  } else if (method == "UpdateProducts") {
    Answer("onProductsUpdateFinished", "true");
  }
  return {};
}

// Gives the asset name, the product and the price, parted by semicolons. The text is empty unless
// the product is both in the catalogue and in the list from `Init`.
std::string LocalBilling::ProductText(const std::string& product) const {
  const Def<IapId> known = ShippedProduct(product);
  if (!known || std::ranges::count(_products, product) == 0) return {};
  return fmt::format("{};{};{}", known->AssetName(), product, DollarText(*known));
}

void LocalBilling::OpenSheet(const std::string& product, bool subscription) {
  // Made before the checks, so that a refusal can be reported with an order id too. The payload is
  // copied here, so a later `SetCustomPayload` does not change a purchase that is under way.
  const Purchase purchase{product, UniqueId::Generate().ToString(), subscription, _payload};
  const Def<IapId> known = ShippedProduct(product);
  if (!known) return Finish(purchase, "SKU_INVALID");
  // There is one sheet at a time; a second purchase fails while the first waits for a choice.
  if (_sheet) return Finish(purchase, "FAILED");

  // If the server has not answered an earlier payment for this product, that payment is reported
  // again and no new one is made. If it was for another pack of the same price, the game must
  // restore it first.
  const auto owned = OwnedPurchaseOf(product);
  if (owned && !owned->payload.IsNull()) {
    // Pays with the stored purchase and its old order id, not the new one, so the server cannot
    // grant the goods twice.
    if (owned->payload["buyableId"] == _payload["buyableId"]) return Pay(*owned);
    return Finish(purchase, "PRODUCT_ALREADY_OWNED");
  }
  // A subscription here does not renew itself, so it can be bought again.
  if (owned && !subscription) return Finish(purchase, "PRODUCT_ALREADY_OWNED");

  _sheet = &ui::Build<BillingSheet>(&App::OverlayCanvas());
  _sheet->Setup(*known, DollarText(*known));
  _sheet->Chosen.Bind(this, [this, purchase](Choice choice) {
    // Has to be cleared, because `OpenSheet` turns down every purchase of a known product while it
    // is set.
    _sheet = nullptr;
    if (choice == Choice::Pay) return Pay(purchase);
    Finish(purchase, choice == Choice::Cancel ? "USER_CANCELED" : "FAILED");
  });
}

// Stores the purchase before sending it. If the game ends before the answer arrives, the payment
// and its payload are still there for the next restore.
void LocalBilling::Pay(Purchase purchase) {
  Keep(purchase);
  // If there was no answer, the server may have granted the purchase. If the server refuses, the
  // player may have bought the pack on another device. In both cases the game restores the
  // purchases.
  Send(purchase, [this, purchase](Report report) {
    Finish(purchase, report == Report::Granted ? "SUCCESS" : "PRODUCT_ALREADY_OWNED");
  });
}

void LocalBilling::Consume(const std::string& product) {
  const auto owned = OwnedPurchaseOf(product);
  // A payment that the server has not answered is kept for the next restore.
  const bool consumed = owned && owned->payload.IsNull();
  if (consumed) Forget(owned->orderId);
  // The last field is written as "true" or "false". For a product "p" that is not owned the text
  // is "p;;false".
  Answer("onConsumeFinished",
         fmt::format("{};{};{}", product, owned ? owned->orderId : "", consumed));
}

// Sends the open purchases one at a time, from the back of the list: each answer calls this again
// with the rest, and the empty list ends the chain. One unanswered purchase makes the final result
// "false", while a refused one does not, since it is settled. With nothing open the answer is
// "true" without any request.
void LocalBilling::Restore(std::vector<Purchase> left, bool succeeded) {
  std::erase_if(left, [](const Purchase& purchase) { return purchase.payload.IsNull(); });
  if (left.empty()) return Answer("onPurchasesUpdateFinished", succeeded ? "true" : "false");
  const Purchase next = left.back();
  left.pop_back();
  Send(next, [this, left, succeeded](Report report) {
    Restore(left, succeeded && report != Report::Unanswered);
  });
}

// The server grants each order id once, so a payment can be sent any number of times.
void LocalBilling::Send(const Purchase& purchase, std::function<void(Report)> done) {
  // A count and not a flag, because a restore and a new payment can be on their way together.
  ++_reportsUnderWay;
  const HttpRequest request{.url = _serverUrl() + "/billing/payments",
                            .method = "POST",
                            .body = WriteJson(purchase).ToString(),
                            .timeout = kReportTimeout};
  WebRequest::Fetch(request, this, [this, purchase, done](WebRequest& answer) {
    --_reportsUnderWay;
    if (answer.Succeeded()) {
      // Replaces the stored purchase with one without a payload, which marks it as granted and
      // lets `Consume` remove it.
      Keep({purchase.product, purchase.orderId, purchase.subscription});
      Service<Settings>().SetInt(kHasPaidKey, 1);
      return done(Report::Granted);
    }
    // Only status 400 is a refusal. After a timeout, or a status such as 500, the purchase stays
    // stored with its payload and can be sent again.
    if (answer.Response().status != 400) return done(Report::Unanswered);
    Forget(purchase.orderId);
    done(Report::Refused);
  });
}

// For product "p" with order "o", bought once, the text is "p;o;o;false;0;SUCCESS".
void LocalBilling::Finish(const Purchase& purchase, std::string_view result) {
  Answer("onPurchaseFinished", fmt::format("{0};{1};{1};{2};0;{3}", purchase.product,
                                           purchase.orderId, purchase.subscription, result));
}

// Waits a frame so that the game's handler does not run inside `Call`, before the caller has its
// return value.
void LocalBilling::Answer(std::string handler, std::string text) {
  App::GetInstance().Start(RaiseInNextFrame(this, std::move(handler), std::move(text)));
}

// Reads the settings anew each time, so there is no second copy to keep in step. Missing or
// unreadable text counts as no purchases.
std::vector<LocalBilling::Purchase> LocalBilling::Owned() {
  const Json stored = Json::Parse(Service<Settings>().GetString(kOwnedKey, "[]")).value_or(Json());
  return FromJson<std::vector<Purchase>>(stored).value_or(std::vector<Purchase>());
}

std::optional<LocalBilling::Purchase> LocalBilling::OwnedPurchaseOf(std::string_view product) {
  const std::vector<Purchase> owned = Owned();
  const auto found = std::ranges::find(owned, product, &Purchase::product);
  return found == owned.end() ? std::nullopt : std::optional(*found);
}

// Keeps at most one purchase for each product, which is why `OwnedPurchaseOf` can stop at the
// first match. Saves at once, so that a payment is on record before it is sent.
void LocalBilling::Keep(const Purchase& purchase) {
  std::vector<Purchase> owned = Owned();
  std::erase_if(owned, [&](const Purchase& other) { return other.product == purchase.product; });
  owned.push_back(purchase);
  Service<Settings>().SetString(kOwnedKey, WriteJson(owned).ToString());
  Service<Settings>().Save();
}

// Goes by order id and not by product, so a late refusal of an old order leaves a newer purchase
// of the same product in place.
void LocalBilling::Forget(const std::string& orderId) {
  std::vector<Purchase> owned = Owned();
  std::erase_if(owned, [&](const Purchase& purchase) { return purchase.orderId == orderId; });
  Service<Settings>().SetString(kOwnedKey, WriteJson(owned).ToString());
}
