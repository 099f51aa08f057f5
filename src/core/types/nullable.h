#pragma once

#include <optional>
#include <string>

#include "core/fwd.h"

// An optional field of a definition. Servers spell it {"_hasValue": true, "_value": 3}; our own
// files may give the plain value, or null.
template <class T>
class Nullable {
 public:
  constexpr Nullable() = default;
  constexpr Nullable(std::nullopt_t) {}
  constexpr Nullable(T value) : _hasValue(true), _value(value) {}
  constexpr Nullable(std::optional<T> value)
      : _hasValue(value.has_value()), _value(value.value_or(T{})) {}

  constexpr bool HasValue() const { return _hasValue; }
  // Never an error: an empty one holds zero, unless it was stored with something else.
  constexpr T Value() const { return _value; }
  constexpr T ValueOr(T fallback) const { return _hasValue ? _value : fallback; }
  constexpr std::optional<T> ToNullable() const {
    return _hasValue ? std::optional(_value) : std::nullopt;
  }
  constexpr operator std::optional<T>() const { return ToNullable(); }

  // Not-a-number equals itself here.
  bool operator==(const Nullable& other) const;
  std::string ToString() const;

  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;

 private:
  bool _hasValue = false;
  T _value{};
};

using NullableInt = Nullable<int>;
using NullableFloat = Nullable<float>;
using NullableBool = Nullable<bool>;
