// Purchases and their claims. The client pays first, and reports its balances with the purchase.
// The server charges the definition's price, and refuses when the balances then differ.
#include "data/catalogue.h"
#include "data/packs/coupon_data.h"
#include "data/store/currency.h"
#include "data/store/discount.h"
#include "data/store/finish_early.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/discounts.h"
#include "local_server/economy/offers.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses;

constexpr int kMostPacks = 999;
// How far the client's idea of a remaining time may differ from the server's.
constexpr TimeSpan kClockSlack = TimeSpan::FromMinutes(2);

Currency CurrencyNamed(std::string_view name) {
  for (const Currency currency : EnumValues<Currency>()) {
    if (GetCurrencyString(currency) == name) return currency;
  }
  return Currency::Unknown;
}

// The card that the request names, taken from the player; none when it names none.
Def<TokenData> UseCard(Ledger& ledger, const Json& body) {
  if (!body.Contains("tokenId")) return nullptr;
  ledger.UseToken(IdIn(body["tokenId"]));
  return Catalogue::Current().tankTokenDatas.Get(IdIn(body["tokenId"]));
}

Terms TermsOf(Ledger& ledger, const Json& body) {
  Terms terms{.multi = CanBuyMultiple(IdIn(body["itemId"]))};
  if (terms.multi)
    terms.count = std::max(ParseNumber<int>(body["packNum"].AsString()).value_or(1), 1);
  if (terms.count > kMostPacks) throw Refusal{"too many packs"};
  if (const auto card = UseCard(ledger, body).As<PartUpgradeDiscountCard>())
    terms.card = card->Discount();
  return terms;
}

// What the client may have paid, by the balance that it reports. The likeliest amount comes first;
// the others count in what the client may not have heard of when it sent the request.
std::vector<int64_t> PossiblyPaid(const Ledger& ledger, const Json& body, std::string_view key,
                                  int balance) {
  std::vector<int64_t> amounts = UnheardChanges(ledger, key);
  for (int64_t& amount : amounts) amount = int64_t{balance} - body[key].AsInt(balance) - amount;
  return amounts;
}

// Only the currency that was paid in.
void CheckBalance(const Ledger& ledger, Currency currency, const Json& body) {
  const auto check = [&](std::string_view key, int balance) {
    if (std::ranges::count(PossiblyPaid(ledger, body, key, balance), 0) == 0)
      throw Refusal{fmt::format("{} mismatch: the server has {}", key, balance)};
  };
  const UserProfile& user = ledger.user;
  if (currency == Currency::Soft) check("softCurrency", user.softCurrency);
  if (currency == Currency::Hard || currency == Currency::HardTankShred)
    check("hardCurrency", user.hardCurrency);
  if (currency == Currency::TechPoints) check("techPoints", user.techTreePoints);
}

struct Price {
  BuyableInfo info;
  std::optional<Due> due;  // None if the thing is not sold in this currency.
};

// The client may have yet to hear that a sale or VIP has begun or ended. So the player pays the
// price that he was shown, if it held a moment ago or will hold in a moment.
Price PriceShown(const Ledger& ledger, const Ware& ware, const UserOrder& order, Currency currency,
                 const Terms& terms, const Json& body) {
  const bool isSoft = currency == Currency::Soft;
  std::vector<Price> prices;
  for (const DateTime time : {ledger.now, ledger.now - kClockSlack, ledger.now + kClockSlack}) {
    for (const Def<VipLevelData>& vip : {ledger.VipAt(time), Def<VipLevelData>()}) {
      Price price{PriceForBuyer(ledger, ware, order.itemType, order.itemId, time)};
      price.due = ledger.DueFrom(price.info, currency, terms, vip);
      prices.push_back(std::move(price));
    }
  }
  const bool isReported =
      isSoft || currency == Currency::Hard || currency == Currency::HardTankShred;
  if (!isReported) return prices.front();
  for (const int64_t paid :
       PossiblyPaid(ledger, body, isSoft ? "softCurrency" : "hardCurrency",
                    isSoft ? ledger.user.softCurrency : ledger.user.hardCurrency)) {
    for (const Price& price : prices) {
      const Due due = price.due.value_or(Due());
      if (paid == (currency == Currency::HardTankShred ? due.hard : due.amount)) return price;
    }
  }
  return prices.front();
}

void StartDelivery(Ledger& ledger, const Ware& ware, UserOrder order) {
  const Def<VipLevelData> vip = ware.hastenedByVip ? ledger.Vip() : nullptr;
  const TimeSpan wait = ware.price.DeliveryTime();
  order.timestamp = ledger.now;
  order.deliverTimeNoVip = ledger.now + wait;
  order.deliverTime = ledger.now + HastenedWait(wait, vip ? vip->UpgradeSpeedMultiplier() : 1);
  ledger.user.pendingOrders.push_back(std::move(order));
}

Json BuyItem(Ledger& ledger, const Json& body) {
  const UserOrder order{.id = UniqueId::Generate(),
                        .itemId = IdIn(body["itemId"]),
                        .itemType = body["type"].AsString()};
  const Ware ware = FindWare(ledger, order.itemType, order.itemId);
  if (!ware.repeatable &&
      std::ranges::count(ledger.user.pendingOrders, order.itemId, &UserOrder::itemId) > 0)
    throw Refusal{"item mismatch: ordered already"};

  const Currency currency = CurrencyNamed(body["currencyType"].AsString());
  const Terms terms = TermsOf(ledger, body);
  const Price price = PriceShown(ledger, ware, order, currency, terms, body);
  if (!price.due) throw Refusal{"not sold in this currency"};
  const int coins = ledger.user.softCurrency, gems = ledger.user.hardCurrency;
  ledger.Pay(price.info, currency, *price.due, ware.tank);
  CheckBalance(ledger, currency, body);
  ledger.paidByClient = {{"softCurrency", coins - ledger.user.softCurrency},
                         {"hardCurrency", gems - ledger.user.hardCurrency}};

  for (int left = terms.count; left > 0; --left)
    ware.price.AutoClaim() ? ware.deliver() : StartDelivery(ledger, ware, order);
  ledger.receipt.orderId = order.id;
  return WriteJson(ledger.receipt);
}

auto OrderNamedIn(const Json& body, Ledger& ledger) {
  const auto order =
      std::ranges::find(ledger.user.pendingOrders, IdIn(body["orderId"]), &UserOrder::id);
  if (order == ledger.user.pendingOrders.end()) throw Refusal{"order mismatch: no such order"};
  return order;
}

// What finishing costs under the special offer for it, which only covers upgrades of parts.
int SpeedUpCost(const Ledger& ledger, const UserOrder& order, const Ware& ware, int cost,
                bool atMost) {
  const auto tank = Catalogue::Current().tanks.Get(ware.owner);
  if (order.itemType != "upgrade" || !tank) return cost;
  const float before = SpecialDiscount(ledger, "xspeed", tank->Tier(), ledger.now - kClockSlack),
              after = SpecialDiscount(ledger, "xspeed", tank->Tier(), ledger.now + kClockSlack);
  return SimpleDiscount(atMost ? std::min(before, after) : std::max(before, after)).Apply(cost);
}

// The two clocks differ a little, so the server works out the least and the most that the rest of
// the wait can cost, and takes what the client has paid if that lies between them. A claim that may
// be free is never refused, whatever gain the client has yet to hear of.
void ChargeForTheRest(Ledger& ledger, const UserOrder& order, const Ware& ware, const Json& body,
                      const Def<TokenData>& card) {
  const DateTime claimedAt = std::min(FromJson<DateTime>(body["timestamp"]).value_or(ledger.now),
                                      ledger.now + kClockSlack);
  const TimeSpan rest = order.deliverTime - claimedAt;
  const TimeSpan free = ledger.Vip() ? Catalogue::Current().userProfileData->VipFreeAccelerateTime()
                                     : TimeSpan::Zero();
  const auto cost = [&](TimeSpan left, bool atMost) {
    return SpeedUpCost(ledger, order, ware, CostToFinishEarly(left, free), atMost);
  };
  const int least = CardEndsWait(card, rest - kClockSlack) ? 0 : cost(rest - kClockSlack, false);
  const int most = cost(rest + kClockSlack, true);
  int& hard = ledger.user.hardCurrency;
  for (const int64_t paid : PossiblyPaid(ledger, body, "hardCurrency", hard)) {
    if (paid < least || paid > most) continue;
    ledger.paidByClient = {{"hardCurrency", static_cast<int>(paid)}};
    return Ledger::Take(hard, static_cast<int>(paid));
  }
  if (least > 0) throw Refusal{fmt::format("hardCurrency mismatch: finishing now costs {}", least)};
}

Json ClaimItem(Ledger& ledger, const Json& body) {
  const auto pending = OrderNamedIn(body, ledger);
  const UserOrder order = *pending;
  ledger.user.pendingOrders.erase(pending);
  const Def<TokenData> card = UseCard(ledger, body);
  const Ware ware = FindWare(ledger, order.itemType, order.itemId);
  if (!ware.freeToFinish) ChargeForTheRest(ledger, order, ware, body, card);
  ware.deliver();
  return {};
}

Json UseTokenBenefits(Ledger& ledger, const Json& body) {
  UserOrder& order = *OrderNamedIn(body, ledger);
  const auto card = UseCard(ledger, body).As<PartReduceWaitTimeCard>();
  if (!card) throw Refusal{"this card shortens nothing"};
  order.deliverTime -= TimeSpan::FromSeconds(card->Sconeds());
  order.deliverTimeNoVip -= TimeSpan::FromSeconds(card->Sconeds());
  return Json::Object{{"deliverTime", order.deliverTime},
                      {"deliverTimeNoVip", order.deliverTimeNoVip}};
}

Json ClaimHcRewardCoupon(Ledger& ledger, const Json& body) {
  UserProfile& user = ledger.user;
  const auto& coupons = Catalogue::Current().hcRewardCoupons;
  ledger.AdvanceCoupons();
  const Def<HcRewardCouponData> active = coupons.Get(user.activeVipHcRewardId);
  if (!active || IdOf(active) != IdIn(body["rewardId"])) throw Refusal{"coupon mismatch"};
  Ledger::Add(user.hardCurrency, active->HcReward());

  user.activeVipHcRewardId = {};
  user.activeVipHcRewardExpiringDate.reset();
  for (const UniqueId id : std::exchange(user.pendingVipHcRewardsIds, {})) {
    if (const auto next = coupons.Get(id)) ledger.Grant(*next->CreateItem());
  }
  return Json::Object{{"activeVipHcRewardId", user.activeVipHcRewardId},
                      {"activeVipHcRewardExpiringDate", user.activeVipHcRewardExpiringDate},
                      {"pendingVipHcRewardsIds", user.pendingVipHcRewardsIds}};
}

const Routes kPurchaseRoutes("metagame.storeHandler",
                             {
                                 {"buyItem", Booked(BuyItem)},
                                 {"claimItem", Booked(ClaimItem)},
                                 {"useTokenBenefits", Booked(UseTokenBenefits)},
                                 {"claimHcRewardCoupon", Booked(ClaimHcRewardCoupon)},
                             });

}  // namespace
}  // namespace LocalServer
