/*
 * Names currencies and applies a price's discount, counting a missing price as 0.
 */
#include "data/store/currency.h"

#include "data/store/discount.h"
#include "engine/base/enum_names.h"

std::string GetCurrencyString(Currency currency) {
  // A value outside the enum gets the name of Unknown.
  const bool isKnown = std::ranges::count(EnumValues<Currency>(), currency) > 0;
  std::string name = EnumName(isKnown ? currency : Currency::Unknown);
  name[0] = static_cast<char>(std::tolower(name[0]));
  return name;
}

int CurrencyValue::Value() const {
  return _discount ? _discount->Apply(OriginalValue()) : OriginalValue();
}
