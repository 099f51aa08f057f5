#include "data/store/due.h"

#include "core/utils/prices.h"
#include "data/store/discount.h"

namespace {

constexpr std::array kMultiBuyIds{
    "467fba0d-2122-548c-c942-c402564ddb44"_id, "7eb9413d-f739-34a3-580e-0476e021a787"_id,
    "e033bef2-26d8-dbc4-8857-f5063b518d96"_id, "0dec98bb-bac3-04a1-dbcc-49744cc01c66"_id,
    "96367aa5-d803-a2b4-d8b4-b3cac37e17e9"_id, "a75d1ba1-460c-6564-0a37-36f86fe85024"_id,
    "d586dfbb-1004-b445-da60-78b14d3be11a"_id, "7a6dc790-2523-e934-6aab-62ee4f36293d"_id,
    "1e78bccf-cf32-a3d4-3b49-5df92dbb49b5"_id, "84f461a4-d0f5-e4b6-3b4b-079fdbd40250"_id,
    "7d42dc04-aaf5-63f4-99fc-9d9adfff4c78"_id, "89ab8be3-d703-e43a-4bae-3f5b1436baa5"_id,
    "16e6f48c-fe6c-19d4-e989-d427e2736729"_id};

bool IsSoldIn(const BuyableInfo& info, Currency currency) {
  switch (currency) {
    case Currency::Iap:
      return static_cast<bool>(info.IapId());
    case Currency::FreeIap:
      return info.FreeIap().has_value();
    case Currency::HardTankShred:
      return info.HardCurrency().HasValue() && info.TankShredCurrency().HasValue();
    default:
      return info.PriceIn(currency).HasValue();
  }
}

}  // namespace

bool CanBuyMultiple(UniqueId id) {
  return std::ranges::find(kMultiBuyIds, id) != kMultiBuyIds.end();
}

std::optional<Due> DueFor(const BuyableInfo& info, Currency currency, const Terms& terms,
                          std::optional<float> vipFactor) {
  if (!IsSoldIn(info, currency)) return std::nullopt;

  const int count = terms.multi ? std::max(terms.count, 1) : 1;
  const auto times = [count](int price) {
    return TruncateToInt(static_cast<double>(price) * count);
  };
  const auto vip = [&](int price) {
    return vipFactor && info.IsVipMultiplierValue() ? Utils::VipDisCountPrice(price, *vipFactor)
                                                    : price;
  };
  const CurrencyValue price = info.PriceIn(currency);
  switch (currency) {
    case Currency::Soft:
      if (terms.card > 0) return Due{SimpleDiscount(terms.card).Apply(price.Value())};
      return Due{terms.multi ? vip(times(price.Value())) : price.Value()};
    case Currency::Hard:
      return Due{vip(times(price.Value()))};
    case Currency::TechPoints:
      return Due{price.Value()};
    case Currency::Token:
      return Due{price.OriginalValue()};
    case Currency::TankShred:
    case Currency::PointCurrency:
      return Due{times(price.OriginalValue())};
    case Currency::HardTankShred:
      return Due{times(info.TankShredCurrency().Value()), times(info.HardCurrency().Value())};
    default:
      return Due{};
  }
}
