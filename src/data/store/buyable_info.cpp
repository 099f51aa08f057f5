/*
 * Decides in which currency a thing is sold and at what cost, and merges the server's prices into
 * the authored ones. Several prices may be set at once, so the order of the tests in Currency and
 * ShownCost is what picks one. PayType comes first in Currency, as a currency named outright beats
 * that order. Token and other prices take their discount from Discount, which asks the definition
 * host whether it counts now.
 */
#include "data/store/buyable_info.h"

#include "core/text/format.h"
#include "data/content_check.h"
#include "data/definition_host.h"
#include "data/store/iap_id.h"

std::optional<int> BuyableInfo::ApplyTankTierPriceMultiplier(std::optional<int> price,
                                                             std::optional<float> multiplier) {
  // An empty optional compares as less than any value, so a missing multiplier fails the test just
  // as 0 or a negative one does, and the price stays as it is.
  if (!price || !(multiplier > 0.0f)) return price;
  const std::optional<int> tier = DefinitionHost::Current().MaxTankTier();
  if (!tier) return price;
  // A price of 100 with a multiplier of 1.5 at tier 4 gives 600. The product is taken in float and
  // rounded once, at the end.
  return RoundToInt(*multiplier * static_cast<float>(*tier) * static_cast<float>(*price));
}

CurrencyValue BuyableInfo::TokenCostCurrency() const {
  return CurrencyValue(_tokenCost ? std::optional(_tokenCost->num) : std::nullopt, Discount());
}

CurrencyValue BuyableInfo::PriceIn(::Currency currency) const {
  switch (currency) {
    case Currency::Soft:
      return SoftCurrency();
    case Currency::Hard:
      return HardCurrency();
    case Currency::TechPoints:
      return TechPoints();
    case Currency::TankShred:
      return TankShredCurrency();
    case Currency::PointCurrency:
      return PointCurrency();
    case Currency::Token:
      return TokenCostCurrency();
    // These have no single amount in this object: a purchase goes by its id, and HardTankShred is
    // made of two prices. Naming each case instead of a default lets the compiler warn about a new
    // currency.
    case Currency::Unknown:
    case Currency::Iap:
    case Currency::FreeIap:
    case Currency::GlobalTechPoints:
    case Currency::HardTankShred:
      break;
  }
  return {};
}

int BuyableInfo::GetCost(::Currency currency) const {
  // For a purchase by id the result is a price tier, not an amount of currency, and 0 without an
  // id.
  if (currency == Currency::Iap) return _iapId ? _iapId->ExpectedPriceTier() : 0;
  return PriceIn(currency).Value();
}

int BuyableInfo::ShownCost() const {
  // Negative results are marks, not costs: -1 for a purchase by id, -2 for a free one and -3 when
  // there is no cost to show. Callers must test for them before they calculate.
  if (_iapId) return -1;
  // Shreds come before hard currency, so a price in both shows its shreds, and without the
  // discount. The other costs here use Value().
  if (_tankShredsCost) return TankShredCurrency().OriginalValue();
  if (_hardCurrencyCost) return HardCurrency().Value();
  if (_softCurrencyCost) return SoftCurrency().Value();
  if (_freeIap) return -2;
  // Shreds, hard and soft currency and both kinds of purchase have returned by now, so of the
  // prices left just tech points are shown.
  switch (Currency()) {
    case Currency::TechPoints:
      return TechPoints().Value();
    case Currency::Unknown:
    case Currency::Soft:
    case Currency::Hard:
    case Currency::Iap:
    case Currency::FreeIap:
    case Currency::GlobalTechPoints:
    case Currency::TankShred:
    case Currency::HardTankShred:
    case Currency::PointCurrency:  // Confirmations of these two show their price in another way.
    case Currency::Token:
      break;
  }
  return -3;
}

// The named currency counts only if its price is there: "hard" without a hard price gives Unknown,
// and Currency then falls back on its own order.
Currency BuyableInfo::PayType() const {
  if (_currencyType == "iap" && _iapId) return Currency::Iap;
  if (_currencyType == "hard" && _hardCurrencyCost) return Currency::Hard;
  if (_currencyType == "token" && _tokenCost) return Currency::Token;
  return Currency::Unknown;
}

Currency BuyableInfo::Currency() const {
  if (const ::Currency fixed = PayType(); fixed != Currency::Unknown) return fixed;
  // Must come before the test for hard currency, which would otherwise claim a price in both. Hard
  // 50 with shreds 20 gives HardTankShred, unless the type is "hard", which PayType has already
  // settled.
  if (HardCurrency().Value() > 0 && TankShredCurrency().Value() > 0) return Currency::HardTankShred;
  if (_iapId) return Currency::Iap;
  // From here on the presence of a price decides, even one of 0; just the token price at the end
  // must be above 0.
  if (_hardCurrencyCost) return Currency::Hard;
  if (_softCurrencyCost) return Currency::Soft;
  if (_freeIap.has_value()) return Currency::FreeIap;
  if (_techPointsCost) return Currency::TechPoints;
  if (_tankShredsCost) return Currency::TankShred;
  if (_currencyPointsCost) return Currency::PointCurrency;
  return TokenCostCurrency().Value() > 0 ? Currency::Token : Currency::Unknown;
}

// Hard currency is settled before the point mode is looked at. CurrencyPayTypeCanHasHard skips
// that step, so there a price in points wins over a hard one while the mode is active.
Currency BuyableInfo::CurrencyPayType() const {
  return Currency() == Currency::Hard ? Currency::Hard : CurrencyPayTypeCanHasHard();
}

Currency BuyableInfo::CurrencyPayTypeCanHasHard() const {
  return _currencyPointsCost && DefinitionHost::Current().PointModeActive()
             ? Currency::PointCurrency
             : Currency();
}

std::shared_ptr<const IDiscount> BuyableInfo::Discount() const {
  // A discount without a type applies at all times; one with a type applies if the host says so.
  // Null means that no discount is taken.
  return _discountType.empty() || DefinitionHost::Current().DiscountCounts(_discountType)
             ? _discount
             : nullptr;
}

// Prices other than tokens come from the server alone, so one that it leaves out is gone and not
// filled in from the definition. Tokens and the other terms fall back on the authored ones through
// `either`, and the purchase id is kept from the definition.
BuyableInfo BuyableInfo::MergedWith(const PurchaseInfo& server) const {
  const auto either = [](const auto& theirs, const auto& ours) { return theirs ? theirs : ours; };
  // A missing first amount counts as 0. With a server price of 100 hard and a pair of 20 hard and
  // 5 shreds, the result is 120 hard and 5 shreds.
  const auto sum = [](std::optional<int> a, int b) {
    return TruncateToInt(double(a.value_or(0)) + b);
  };
  const auto& both = server.hardTankShred;
  // An authored delivery time is cut to whole seconds, so 90.7 becomes 90; the server's is taken
  // as it is.
  return {
      ._softCurrencyCost = server.soft,
      ._hardCurrencyCost = both ? sum(server.hard, both->hard) : server.hard,
      ._techPointsCost = server.techPoints,
      ._tankShredsCost = both ? sum(server.tankShred, both->tankShred) : server.tankShred,
      ._currencyPointsCost = server.pointCurrency,
      ._tokenCost = either(server.token, _tokenCost),
      ._freeIap = either(server.freeIap, _freeIap),
      ._tankTierPriceMultiplier = either(server.tankTierPriceMultiplier, _tankTierPriceMultiplier),
      ._quantity = either(server.quantity, _quantity),
      ._primeExclusive = either(server.primeExclusive, _primeExclusive),
      ._isVipMultiplier = either(server.isVipMultiplier, _isVipMultiplier),
      ._iapId = _iapId,
      ._deliveryTime = TimeSpan::FromSeconds(
          server.deliverTime ? *server.deliverTime : std::trunc(_deliveryTime.TotalSeconds())),
      ._currencyType = server.currencyType.empty() ? _currencyType : server.currencyType,
  };
}

std::string BuyableInfo::ToString() const {
  return FormatInvariant(
      "BuyableInfo [SoftCurrencyCost={0}, HardCurrencyCost={1}, IapId={2}, DeliveryTime={3}, "
      "FreeIap={4}, TankTierPriceMultiplier={5}, Quantity={6}, PrimeExclusive={7}]",
      SoftCurrency().Value(), HardCurrency().Value(), _iapId, _deliveryTime, _freeIap,
      _tankTierPriceMultiplier, _quantity, _primeExclusive);
}

std::string BuyableInfo::ToStr() const {
  return FormatInvariant(
      "[TechPoint = {0}]  [SoftCurrency = {1}]  [HardCurrency = {2}]  [IapId = {3}]  [DeliveryTime "
      "= {4} ]  [FreeIap = {5}]  [TankTierPriceMultiplier = {6}]",
      TechPoints().Value(), SoftCurrency().Value(), HardCurrency().Value(), _iapId, _deliveryTime,
      _freeIap, _tankTierPriceMultiplier);
}

void BuyableInfo::Check(ContentCheck& check) const {
  check.AtLeast("_softCurrencyCost", _softCurrencyCost.value_or(0), 0);
  check.AtLeast("_hardCurrencyCost", _hardCurrencyCost.value_or(0), 0);
  check.AtLeast("_techPointsCost", _techPointsCost.value_or(0), 0);
  check.AtLeast("_tankShredsCost", _tankShredsCost.value_or(0), 0);
  check.AtLeast("_currencyPointsCost", _currencyPointsCost.value_or(0), 0);
  check.AtLeast("_tokenCost", _tokenCost ? _tokenCost->num : 0, 0);
  // A missing quantity passes as 1, so a stated 0 is reported. The missing prices above pass as 0.
  check.AtLeast("_quantity", _quantity.value_or(1), 1);
  check.AtLeast("_deliveryTime", _deliveryTime.TotalSeconds(), 0);
  // PayType knows three names, so another word, such as "soft", is reported even when there is a
  // soft price.
  check.Expect(_currencyType.empty() || PayType() != Currency::Unknown, "_currencyType",
               "names a currency in which there is no price");
}
