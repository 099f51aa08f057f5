// The store: its alert popup, the end of an order, VIP, and the small currencies.
#pragma once

#include <vector>

#include "core/analytics/event.h"
#include "core/analytics/events/commerce/goods.h"

namespace Analytics {

// The alert popup while it offers currency packs.
struct PackAlert {
  std::vector<std::optional<Goods>> items;  // As listed; none for a row without an item.
  Currency currency = Currency::Unknown;
  int desiredObjectCost = 0;
  std::string source = "NoSource";
};

// These six record nothing without a profile.
void AlertPopupShown(Text windowName, Text source = "NoSource");
void AlertPopupClosed(Text windowName, Text source = "NoSource");
void AlertPopupNotEnoughCurrencyOpen(const PackAlert& alert);
void AlertPopupNotEnoughCurrencyClose(const PackAlert& alert);
// `ordered` is the id of what the order was for, if it was for anything.
void AlertPopupPackBought(const PackAlert& alert, std::optional<UniqueId> ordered);
void AlertPopupPackFailed(const PackAlert& alert, std::optional<UniqueId> ordered);

// The store has taken an order.
void AttemptBuyProduct(Currency currency);
// An order has ended. `cost` is the quoted price in `currency`.
void ItemPurchased(const Goods& goods, Currency currency, int cost, bool successful);
void SendStoreBuyThinkingLogEvent(Text storeType, Text goodsType, Text goodsId, Text goodsName,
                                  int num, Text costType, int costNum);

inline constexpr ServiceEvent<int> SendVipLevelUpThinkingLogEvent{"vip_up", {"vip_new_level"}};
inline constexpr const auto& VipLevelUp = SendVipLevelUpThinkingLogEvent;
inline constexpr ServiceEvent<int> FirstPay{"first_pay_claim_info", {"first_pay_claim_Gear"}};
inline constexpr CurrencyEvent ClaimFirstPayRewardsThirdDay{"FirstPay_ClaimReward3"};
inline constexpr CurrencyEvent FirstTiemBecomePayingUser{"FirstPay_BecomePayingUser"};

inline constexpr ServiceEvent<Text, int> SendChangeCoupon{"ChangeCoupon",
                                                          {"couponId", "couponNum"}};
// Despite the name, silver tokens were earned.
void RepeatLogin(int tankToken, Text channel);
inline constexpr ServiceEvent<int> ExchangeTimes{
    "silver_token_exchange",
    {"silver_token_exchangeNumber"},
    "<color=#ff0000>silver_token_exchangeNumber:{0}</color>"};
inline constexpr ServiceEvent<int, int, Text> SendPointCurrencyPaySuccess{
    "currencoin_excharge_success",
    {"tmp_currencoin_num", "cost_currencoin_num", "tmp_currencoin_itemId"}};
inline constexpr ServiceEvent<Text, int> BuyPackUseHardThinkingLOgEvent{
    "BuyPacksbygold",
    {"packid", "BuyPacksbygold_costHard"},
    "用金条购买礼包打点,BuyPacksbygold,packid:{0}"};
inline constexpr ServiceEvent<int> SendCumulativeRechargeGearThinkingLogEvent{
    "cumulative_recharge_gear", {"gear_level"}};
inline constexpr ServiceEvent<int, Text> SendCumulativeRechargeCliamThinkingLogEvent{
    "cumulative_recharge_claimLevel", {"claim_level", "recharge_id"}};
inline constexpr ServiceEvent<Text> SendAdvertisementThinkingLogEvent{"advertisement",
                                                                      {"ad_position"}};

inline constexpr Silent OrderClaimError, OrderClaimed, SendBuyEvent, VipPoinsVariation,
    CurrencyBalance, GotNewPowerupShop, BoughtPowerup, StoreButtonClicked, ShowDebtPopup,
    OpenTanksStore, OpenUpgradeStore, OpenCustomsStore;

}  // namespace Analytics
