#include "data/store/currency.h"

#include "data/store/discount.h"

std::string_view GetCurrencyString(Currency currency) {
  static constexpr std::string_view kNames[] = {
      "unknown",          "soft",      "hard",          "iap",           "freeIap", "techPoints",
      "globalTechPoints", "tankShred", "hardTankShred", "pointCurrency", "token"};
  const auto index = static_cast<size_t>(currency);
  return kNames[index < std::size(kNames) ? index : 0];
}

int CurrencyValue::Value() const {
  return _discount ? _discount->Apply(OriginalValue()) : OriginalValue();
}
