// Numbers as text, by the formats that translations and servers use:
//   N2  grouped, 2 decimals    F1  1 decimal    P0  percent    D3  at least 3 digits    X2  hex
//   or a picture: "0.00", "0.##", "#,0" (grouped), "#,,.#" (in millions), "0 %" (percent)
// Halves round away from zero, from the shortest digits that tell the number.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

// The separators in numbers. By default those that machines, logs and code read. `Format` takes the
// player's, the service of this type, which the application sets when it learns his language.
struct NumberStyle {
  std::string groupSeparator = ",", decimalSeparator = ".";

  // The separators of a locale like "ru" or "de_CH".
  static NumberStyle Of(const std::string& locale);
  // The player's; on a thread without a world the default ones.
  static const NumberStyle& OfPlayer();
};

using Number = std::variant<int64_t, float, double>;

// None for a format that is unknown, or that takes whole numbers only.
std::optional<std::string> NumberToString(Number number, std::string_view format = {},
                                          const NumberStyle& style = {});

// "1234567" gives "1,234,567".
std::string GroupDigits(std::string_view digits, std::string_view separator);
