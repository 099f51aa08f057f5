#pragma once

#include <memory>
#include <optional>
#include <string_view>

class IDiscount;

// The names of the enumerators are parts of stored keys and of analytics.
enum class Currency : int {
  Unknown,
  Soft,
  Hard,
  Iap,
  FreeIap,
  TechPoints,
  GlobalTechPoints,  // Shown and counted, but nothing is priced in it.
  TankShred,
  HardTankShred,  // Hard currency and tank shreds together.
  PointCurrency,
  Token,
};

// The name that the server knows: "soft", "freeIap".
std::string_view GetCurrencyString(Currency currency);

// A price in one currency, or none, with its discount.
class CurrencyValue {
 public:
  CurrencyValue() = default;
  explicit CurrencyValue(std::optional<int> value,
                         std::shared_ptr<const IDiscount> discount = nullptr)
      : _value(value), _discount(std::move(discount)) {}

  bool HasValue() const { return _value.has_value(); }
  std::optional<int> RawValue() const { return _value; }
  const std::shared_ptr<const IDiscount>& Discount() const { return _discount; }
  int OriginalValue() const { return _value.value_or(0); }
  int Value() const;

 private:
  std::optional<int> _value;
  std::shared_ptr<const IDiscount> _discount;
};
