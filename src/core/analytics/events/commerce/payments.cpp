/*
 * Reports payments with real money, and the gains and costs of currencies and goods. The recharge
 * events share the keys of ParamsOf and differ in name and route. Changes of currency end in
 * SendItemChangeThinkingLogEvent: ChangeCurrencyAnalytics works out the direction and the balances
 * from a signed amount, and RecordChangeCurrencyInfo adds an event for the goods bought, whose
 * balances come from the caller.
 */
#include "core/analytics/events/commerce/payments.h"

#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/player.h"

namespace Analytics {
namespace {

Params ParamsOf(const Recharge& recharge) {
  return {{"order_id", recharge.orderId},
          {"pay_type", recharge.payType},
          {"pay_amount", recharge.payAmount},
          {"pay_reason", recharge.payReason},
          {"is_first_pay", recharge.isFirstPay}};
}

// Tech points are those of the player's tank and count as 0 without one; global tech points belong
// to the player.
int BalanceOf(Currency currency, const Player& player) {
  // There is no default, so a compiler that checks switches can point out a currency added later.
  switch (currency) {
    case Currency::Soft:
      return player.softCurrency;
    case Currency::Hard:
      return player.hardCurrency;
    case Currency::TechPoints:
      return player.tank ? player.tank->techPoints : 0;
    case Currency::GlobalTechPoints:
      return player.techPoints;
    // These are reported without a balance.
    case Currency::Unknown:
    case Currency::Iap:
    case Currency::FreeIap:
    case Currency::TankShred:
    case Currency::HardTankShred:
    case Currency::PointCurrency:
    case Currency::Token:
      break;
  }
  return 0;
}

// Empty for goods that get no event of their own.
std::string ReasonFor(const Goods& goods) {
  switch (goods.kind) {
    case Goods::Kind::Tank:
      return "BuyTank";
    case Goods::Kind::Ammo:
      return "BuyAmmo";
    case Goods::Kind::PowerUpCard:
      return "BuyBattleItem";
    case Goods::Kind::Pattern:
      return "BuyPattern";
    case Goods::Kind::Decal:
      return "BuyDecal";
    case Goods::Kind::TechUpgrade:
      return "TechUpgrade";
    case Goods::Kind::Pack:
      return EnumName(goods.packCategory);
    case Goods::Kind::PartUpgrade:
      return "PartTech";
    default:
      return "";
  }
}

}  // namespace

void SendRechargeThinkingLogEvent(const Recharge& recharge) {
  ThinkingLogEvent("recharge", ParamsOf(recharge));
}

void SendRechargeSuccessThinkingLogEvent(const Recharge& recharge) {
  ThinkingLogEvent("recharge_success", ParamsOf(recharge));
}

void NewSendRechargeSuccessThinkingLogEvent(const Recharge& recharge) {
  Track("new_recharge_success", ParamsOf(recharge));
  // The callee adds the player's standing to its own copy, so new_recharge_success keeps just the
  // keys of ParamsOf.
  SendRechargeSuccessEventToKochava(ParamsOf(recharge), recharge.payReason, recharge.payAmount);
}

void SendRechargeFailThinkingLogEvent(const Recharge& recharge) {
  ThinkingLogEvent("recharge_fail", ParamsOf(recharge));
}

void SendIapFailThinkingLogEvent(const FailedTransaction& transaction) {
  Params parameters{
      {"transactionId", transaction.id},
      {"productSku", transaction.productSku},
      {"error", transaction.error},
      {"errorMessage", transaction.errorMessage},
      {"isSubscription", transaction.isSubscription},
      {"subscriptionExpiration", transaction.subscriptionExpiration},
      {"order_currency", transaction.orderCurrency},
      {"order_state", transaction.orderState},
  };
  ThinkingLogEvent("iap_fail", std::move(parameters));
}

// Takes the amounts as given: the sign of changeNum, and that before and after agree with it, are
// up to the caller.
void SendItemChangeThinkingLogEvent(Text itemId, Text itemName, Text changeType, int64_t changeNum,
                                    int64_t changeBefore, int64_t changeAfter, Text changeReason,
                                    Text currencyType) {
  ThinkingLogEvent("item_change", {{"item_id", itemId},
                                   {"item_name", itemName},
                                   {"change_type", changeType},
                                   {"change_num", changeNum},
                                   {"change_before", changeBefore},
                                   {"change_after", changeAfter},
                                   {"change_reason", changeReason},
                                   {"change_currencyType", currencyType}});
  Log::Debug(
      "<color=ff0000>item_id:{},item_name:{},change_type:{},change_num:{},change_before:{},change_"
      "after:{},change_reason:{}</color>",
      itemId, itemName, changeType, changeNum, changeBefore, changeAfter, changeReason);
}

void ChangeCurrencyAnalytics(Currency currencyType, int currencyNumber, Text changeReason,
                             Text itemId) {
  // A zero change sends nothing, so callers can pass amounts they haven't tested.
  if (currencyNumber == 0 || currencyType == Currency::Unknown) return;
  // Currencies without a balance start from 0: a gain of 30 tokens is reported as 0 before and 30
  // after. The 64-bit type keeps the sum below from overflowing an int.
  const int64_t balance = BalanceOf(currencyType, PlayerOrBlank());
  // With a balance of 500, an amount of -40 gives "consume", a change_num of -40 and 460 after.
  SendItemChangeThinkingLogEvent(itemId, EnumName(currencyType),
                                 currencyNumber > 0 ? "obtain" : "consume", currencyNumber, balance,
                                 balance + currencyNumber, changeReason, "unKnow");
}

// Each amount is signed and goes with the currency before it; a pair with the amount 0 sends
// nothing. The third pair is sent last.
void RecordCurrencyChangeAnalytics(Currency currencyHard, int hardNumber, Currency currencySoft,
                                   int softNumber, Currency currencyGlobalTechPoints,
                                   int globalTechPointsNumber, Currency currencyTechPoint,
                                   int techPointNumber, Text changeReason) {
  ChangeCurrencyAnalytics(currencyHard, hardNumber, changeReason);
  ChangeCurrencyAnalytics(currencySoft, softNumber, changeReason);
  ChangeCurrencyAnalytics(currencyTechPoint, techPointNumber, changeReason);
  ChangeCurrencyAnalytics(currencyGlobalTechPoints, globalTechPointsNumber, changeReason);
}

// changeReason reaches only the currency event at the end. The goods event takes its reason from
// ReasonFor, so a tank is reported as BuyTank whatever the caller passes.
void RecordChangeCurrencyInfo(const Goods& goods, Currency currencyType, Text changeType,
                              int changeNumber, int beforeNumber, int afterNumber,
                              Text changeReason) {
  Log::Debug("<color=#F75000>ChangeCurrencyToItemType:{}</color>", EnumName(goods.kind));
  // These come on top of the events for the goods and the currency below. A base price of 0 sends
  // none.
  if (goods.isChestPack) {
    // The two amounts are exchanged: the statistics have always counted them so.
    ChangeCurrencyAnalytics(Currency::Hard, goods.softPrice, "ClaimChestReward");
    ChangeCurrencyAnalytics(Currency::Soft, goods.hardPrice, "ClaimChestReward");
  }
  if (const std::string reason = ReasonFor(goods); !reason.empty()) {
    SendItemChangeThinkingLogEvent(goods.id.ToString(), goods.titleCn, changeType, changeNumber,
                                   beforeNumber, afterNumber, reason, EnumName(currencyType));
  }
  // changeNumber is expected without a sign, and changeType decides it: "consume" with 40 becomes
  // -40, while another type leaves it positive. Zero or less sends no currency event.
  if (changeNumber > 0)
    ChangeCurrencyAnalytics(currencyType, changeType == "consume" ? -changeNumber : changeNumber,
                            changeReason);
}

}  // namespace Analytics
