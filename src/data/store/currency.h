#pragma once

#include <memory>
#include <optional>
#include <string>

#include "core/types/currency.h"

class IDiscount;

// The name that the server knows: "soft", "freeIap".
std::string GetCurrencyString(Currency currency);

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
