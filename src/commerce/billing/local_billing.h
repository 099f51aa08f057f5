#pragma once

#include <functional>
#include <string>

#include "commerce/billing/billing_plugin.h"
#include "engine/fields/fields.h"

class BillingSheet;

// Stands in for the platform's billing while the game plays with the local server. It shows a sheet
// that says that no real money is paid. Like a real store it reports a payment to the server first,
// and to the game only once the server has granted the goods. Purchases that have not been consumed
// are kept in the settings, and are reported again when the purchases are restored.
class LocalBilling final : public BillingPlugin {
 public:
  enum class Choice { Pay, Cancel, Refuse };
  // Gives the address of the local server's pages, which changes when a test restarts the server.
  using ServerUrl = std::function<std::string()>;

  // Makes one the current world's billing. Call it before the first connect.
  static LocalBilling& Install(ServerUrl serverUrl);

  explicit LocalBilling(ServerUrl serverUrl) : _serverUrl(std::move(serverUrl)) {}

  std::string Call(std::string_view method, const Json::Array& arguments) override;

  // Empty unless a payment waits for the player's choice.
  const Ref<BillingSheet>& Sheet() const { return _sheet; }
  // Whether a payment is on its way to the server.
  bool AwaitsServer() const { return _reportsUnderWay > 0; }

 private:
  enum class Report { Granted, Refused, Unanswered };

  struct Purchase {
    std::string product, orderId;
    bool subscription = false;
    // Contains the player's id, so it is deleted when the server has answered.
    Json payload;
    FIELDS(product, orderId, subscription, payload)
  };

  static std::vector<Purchase> Owned();
  static void Keep(const Purchase& purchase);
  static void Forget(const std::string& orderId);
  static std::optional<Purchase> OwnedPurchaseOf(std::string_view product);

  std::string ProductText(const std::string& product) const;
  void OpenSheet(const std::string& product, bool subscription);
  void Pay(Purchase purchase);
  void Consume(const std::string& product);
  void Restore(std::vector<Purchase> left, bool succeeded);
  void Send(const Purchase& purchase, std::function<void(Report)> done);
  void Finish(const Purchase& purchase, std::string_view result);
  void Answer(std::string handler, std::string text);

  ServerUrl _serverUrl;
  std::vector<std::string> _products;
  Json _payload = Json::Object{};
  Ref<BillingSheet> _sheet;
  int _reportsUnderWay = 0;
};
