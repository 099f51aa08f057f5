// Payments with real money, and every change of a currency.
#pragma once

#include "core/analytics/events/commerce/goods.h"
#include "core/analytics/params.h"
#include "engine/time/date_time.h"

namespace Analytics {

struct Recharge {
  std::string orderId, payType = "USD";
  float payAmount = 0;
  std::string payReason;  // The product's id.
  bool isFirstPay = false;
};

void SendRechargeThinkingLogEvent(const Recharge& recharge);
void SendRechargeSuccessThinkingLogEvent(const Recharge& recharge);
// Follows the one above: without the common properties, and with the attribution events.
void NewSendRechargeSuccessThinkingLogEvent(const Recharge& recharge);
void SendRechargeFailThinkingLogEvent(const Recharge& recharge);

struct FailedTransaction {
  std::string id, productSku;
  std::string error;  // "None", "Cancel" or "Fail".
  std::string errorMessage;
  bool isSubscription = false;
  DateTime subscriptionExpiration;
  // Of the order that waits for this payment, if there is one. The state goes by its name.
  std::optional<Currency> orderCurrency;
  std::optional<std::string> orderState;
};

void SendIapFailThinkingLogEvent(const FailedTransaction& transaction);

void SendItemChangeThinkingLogEvent(Text itemId, Text itemName, Text changeType, int64_t changeNum,
                                    int64_t changeBefore, int64_t changeAfter, Text changeReason,
                                    Text currencyType);
// A cost is negative. The present balance counts as the one before the change.
void ChangeCurrencyAnalytics(Currency currencyType, int currencyNumber, Text changeReason,
                             Text itemId = {});
void RecordCurrencyChangeAnalytics(Currency currencyHard, int hardNumber, Currency currencySoft,
                                   int softNumber, Currency currencyGlobalTechPoints,
                                   int globalTechPointsNumber, Currency currencyTechPoint,
                                   int techPointNumber, Text changeReason);
// The store has taken the price of an order: one event for the goods, one for the currency.
void RecordChangeCurrencyInfo(const Goods& goods, Currency currencyType, Text changeType,
                              int changeNumber, int beforeNumber, int afterNumber,
                              Text changeReason);

}  // namespace Analytics
