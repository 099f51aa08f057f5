/*
 * Reports what happens in the store: popups that offer packs, attempts to buy, purchases and
 * tokens received. Popup events describe the player's purse, and those for packs also the products
 * on show; they go to the module only while there is a current player. ItemPurchased is the centre
 * of a sale: it passes the purchase on to AnalyticsEventX and, after a success, may add a
 * store_buy event and the revenue for attribution.
 */
#include "core/analytics/events/commerce/store.h"

#include "core/analytics/attribution.h"
#include "core/analytics/conversion_checks.h"
#include "core/analytics/module.h"
#include "core/analytics/player.h"

namespace Analytics {
namespace {

namespace Module = ZRV::Modules::Analytics;

// The order is that of the items in a PackAlert, and both Skus and SkuKeyOf rely on it: the first
// item is the minimum, the second the best, the third the other.
constexpr std::array<Text, 3> kSkuKeys{"SkuMinimum", "SkuBest", "SkuOther"};

Params Purse(const Player& player) {
  return {{"PlayerSoftCurrency", player.softCurrency},
          {"PlayerHardCurrency", player.hardCurrency},
          {"PlayerHasVIP", player.hasVip}};
}

// The first two arguments are joined into the event's name: "Shop" and "Open" give ShopOpen.
void LogAlert(Text windowName, Text action, Text source) {
  const std::optional<Player> player = CurrentPlayer();
  if (!player) return;
  Params parameters{{"SourceWindow", source}, {"PlayerPublicId", player->publicId}};
  parameters.Add(Purse(*player));
  Module::LogEvent(fmt::format("{}{}", windowName, action), std::move(parameters));
}

Params Skus(const PackAlert& alert) {
  Params skus;
  // Fewer than three items give no keys at all, not a partial set. With three, an empty place or a
  // pack without a product leaves out just its own key.
  if (alert.items.size() < kSkuKeys.size()) return skus;
  for (size_t i = 0; i < kSkuKeys.size(); ++i) {
    if (alert.items[i] && alert.items[i]->product)
      skus.Set(kSkuKeys[i], alert.items[i]->product->id);
  }
  return skus;
}

Text SkuKeyOf(const PackAlert& alert, UniqueId ordered) {
  // Stops at the shorter of the two lists, so an alert with two items can still match: its second
  // item gives SkuBest.
  for (size_t i = 0; i < std::min(kSkuKeys.size(), alert.items.size()); ++i) {
    if (alert.items[i] && alert.items[i]->id == ordered) return kSkuKeys[i];
  }
  return "SkuNull";
}

void LogPackAlert(Text name, const PackAlert& alert, std::optional<UniqueId> ordered = {}) {
  const std::optional<Player> player = CurrentPlayer();
  if (!player) return;
  Params parameters = Skus(alert);
  parameters.Add({{"Currency", alert.currency},
                  {"DesiredObjectCost", alert.desiredObjectCost},
                  {"SourceWindow", alert.source}});
  parameters.Add(Purse(*player));
  // The key is missing when no order is passed; an order that matches none of the first three
  // items is reported as SkuNull.
  if (ordered) parameters.Set("OrderSelected", SkuKeyOf(alert, *ordered));
  Module::LogEvent(name, std::move(parameters));
}

// A chest pack doesn't count, whatever its category.
bool IsEnergyPack(const Goods& goods) {
  return goods.kind == Goods::Kind::Pack && goods.packCategory == Goods::PackCategory::EnergyPack &&
         !goods.isChestPack;
}

void LogRevenue(const Goods& goods) {
  const bool isCustom = goods.kind == Goods::Kind::Decal || goods.kind == Goods::Kind::Pattern;
  // The product has to be tested before its subscription flag is read, since goods need not have
  // one.
  if (isCustom || !goods.product || goods.product->isSubscription) return;
  Log::Debug("[FB] IAP minus Subscription logged");
  auto* attribution = ZRV::Modules::AppsFlyerModule::AppsFlyer::Instance();
  // The amount is the product's expected price in dollars, not the cost passed to ItemPurchased.
  // Without an attribution instance, or for a test player, only the debug line remains.
  if (attribution && !IsTestPlayer())
    attribution->LogPurchase(goods.product->id, TextOf(goods.product->expectedPriceDollars));
}

}  // namespace

void AlertPopupShown(Text windowName, Text source) { LogAlert(windowName, "Open", source); }

void AlertPopupClosed(Text windowName, Text source) { LogAlert(windowName, "Closed", source); }

void AlertPopupNotEnoughCurrencyOpen(const PackAlert& alert) {
  LogPackAlert("AlertPopupNotEnoughCurrencyOpen", alert);
}

void AlertPopupNotEnoughCurrencyClose(const PackAlert& alert) {
  LogPackAlert("AlertPopupNotEnoughCurrencyClose", alert);
}

void AlertPopupPackBought(const PackAlert& alert, std::optional<UniqueId> ordered) {
  LogPackAlert("AlertPopupPackBought", alert, ordered);
}

void AlertPopupPackFailed(const PackAlert& alert, std::optional<UniqueId> ordered) {
  LogPackAlert("AlertPopupPackFailed", alert, ordered);
}

void AttemptBuyProduct(Currency currency) { AnalyticsEventX::AttemptBuyProduct(currency); }

void ItemPurchased(const Goods& goods, Currency currency, int cost, bool successful) {
  if (goods.kind == Goods::Kind::PartUpgrade) AnalyticsEventX::UpgradeBought();
  if (successful && IsEnergyPack(goods)) {
    SendStoreBuyThinkingLogEvent("", "EnergyPack", goods.id.ToString(), "", 1, EnumName(currency),
                                 cost);
  }
  // A price paid in another currency is not reported as revenue.
  if (successful && currency == Currency::Iap) LogRevenue(goods);
  AnalyticsEventX::BoughtProduct(currency);
}

void SendStoreBuyThinkingLogEvent(Text storeType, Text goodsType, Text goodsId, Text goodsName,
                                  int num, Text costType, int costNum) {
  ThinkingLogEvent("store_buy", {{"store_type", storeType},
                                 {"goods_type", goodsType},
                                 {"goods_id", goodsId},
                                 {"goods_name", goodsName},
                                 {"num", num},
                                 {"cost_type", costType},
                                 {"cost_num", costNum}});
  // Only the exact type "tank" asks for the player's sale; without a sale id the second event is
  // left out.
  const std::optional<UniqueId> sale =
      goodsType == "tank" ? PlayerOrBlank().tankSaleId : std::nullopt;
  if (!sale) return;
  ThinkingLogEvent("buysaletanks", {{"tanksaleid", *sale},
                                    {"sale_type", goodsType},
                                    {"sale_tank_id", goodsId},
                                    {"sale_tank_name", goodsName},
                                    {"currencytype", costType},
                                    {"currencynum", costNum}});
}

void RepeatLogin(int tankToken, Text channel) {
  ThinkingLogEvent("get_silver_token",
                   {{"silver_token_number", tankToken}, {"silver_token_channel", channel}});
}

}  // namespace Analytics
