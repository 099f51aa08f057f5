/*
 * Works out what one purchase costs in a chosen currency. IsSoldIn first rules out currencies
 * without a price, with tests of its own for those that PriceIn does not cover. The switch then
 * decides for each currency whether the discount, the count and the VIP share apply.
 */
#include "data/store/due.h"

#include "core/utils/prices.h"
#include "data/store/discount.h"

namespace {

bool IsSoldIn(const BuyableInfo& info, Currency currency) {
  if (currency == Currency::Iap) return static_cast<bool>(info.IapId());
  if (currency == Currency::FreeIap) return info.FreeIap().has_value();
  if (currency == Currency::HardTankShred)
    return info.HardCurrency().HasValue() && info.TankShredCurrency().HasValue();
  return info.PriceIn(currency).HasValue();
}

}  // namespace

std::optional<Due> DueFor(const BuyableInfo& info, Currency currency, const Terms& terms,
                          std::optional<float> vipFactor) {
  if (!IsSoldIn(info, currency)) return std::nullopt;

  // An ordinary item counts once, whatever the terms say, and a multi-buy of 0 or less counts as
  // 1.
  const int count = terms.multi ? std::max(terms.count, 1) : 1;
  const auto times = [count](int price) {
    // Multiplied as double, because the product of two ints could overflow.
    return TruncateToInt(static_cast<double>(price) * count);
  };
  const auto vip = [&](int price) {
    return vipFactor && info.IsVipMultiplierValue() ? Utils::VipDisCountPrice(price, *vipFactor)
                                                    : price;
  };
  const CurrencyValue price = info.PriceIn(currency);
  switch (currency) {
    case Currency::Soft:
      // The card works on the discounted price, and neither the count nor the VIP share applies:
      // 100 at half price is 50, and a card of 0.2 leaves 40.
      if (terms.card > 0) return Due{SimpleDiscount(terms.card).Apply(price.Value())};
      return Due{terms.multi ? vip(times(price.Value())) : price.Value()};
    case Currency::Hard:
      return Due{vip(times(price.Value()))};
    case Currency::TechPoints:
      return Due{times(price.Value())};
    case Currency::Token:
    case Currency::TankShred:
    case Currency::PointCurrency:
      // These are charged at the price before the discount.
      return Due{times(price.OriginalValue())};
    case Currency::HardTankShred:
      return Due{times(info.TankShredCurrency().Value()), times(info.HardCurrency().Value())};
    case Currency::Unknown:
    case Currency::GlobalTechPoints:
    case Currency::Iap:
    case Currency::FreeIap:
      break;
  }
  return Due{};
}
