// The formatter for what the player reads. It writes numbers with his separators, and texts from
// translators and servers go through it and never through `fmt`:
//
//   Format("{0} of {1:N0}, {2,3}", "all", 12000, 7)   gives   "all of 12,000,   7"
//
// A placeholder is an index, then perhaps a width (negative to the left) and a format of
// number_format.h; "{{" and "}}" are braces. A text that is malformed, or asks for more than it is
// given, comes back as it is. What machines read is written by `fmt` or `FormatInvariant`.
#pragma once

#include <concepts>
#include <span>
#include <vector>

#include "core/fwd.h"
#include "core/text/number_format.h"
#include "engine/base/enum_names.h"
#include "engine/time/date_time.h"

// A number, a text, a date, a duration, or anything else that has a `ToString`.
class FormatArgument {
 public:
  FormatArgument() = default;
  FormatArgument(std::string text) : _value(std::move(text)) {}
  FormatArgument(std::string_view text) : _value(std::string(text)) {}
  FormatArgument(const char* text) : _value(std::string(text)) {}
  FormatArgument(std::integral auto value) {
    if constexpr (std::same_as<decltype(value), bool>)
      _value = std::string(value ? "True" : "False");
    else if constexpr (std::same_as<decltype(value), char>)
      _value = std::string(1, value);
    else
      _value = Number(static_cast<int64_t>(value));
  }
  FormatArgument(float value) : _value(Number(value)) {}
  FormatArgument(double value) : _value(Number(value)) {}
  // Their format is a pattern of `DateTime::Format`.
  FormatArgument(DateTime date) : _value(date) {}
  FormatArgument(TimeSpan span) : _value(span) {}
  template <class E>
    requires std::is_enum_v<E>
  FormatArgument(E value) : _value(EnumName(value)) {}
  template <class T>
    requires(!std::same_as<T, FormatArgument>) && requires(const T& value) { value.ToString(); }
  FormatArgument(const T& value) : _value(value.ToString()) {}
  template <class T>
  FormatArgument(const std::optional<T>& value)
      : FormatArgument(value ? FormatArgument(*value) : FormatArgument()) {}

  std::string ToString() const { return *TryFormat({}, {}); }
  // A text ignores the format.
  std::optional<std::string> TryFormat(std::string_view format, const NumberStyle& style) const;

 private:
  std::variant<std::string, Number, DateTime, TimeSpan> _value;
};

using FormatArguments = std::vector<FormatArgument>;

std::string FormatWith(std::string_view text, std::span<const FormatArgument> arguments,
                       const NumberStyle& style = NumberStyle::OfPlayer());

template <class... Args>
std::string Format(std::string_view text, const Args&... arguments) {
  return FormatWith(text, FormatArguments{FormatArgument(arguments)...});
}

// The same on every device.
template <class... Args>
std::string FormatInvariant(std::string_view text, const Args&... arguments) {
  return FormatWith(text, FormatArguments{FormatArgument(arguments)...}, NumberStyle());
}
