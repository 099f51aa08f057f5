#include "core/utils/prices.h"

#include "core/fwd.h"
#include "core/text/number_format.h"
#include "engine/base/strings.h"
#include "engine/math/scalar.h"

namespace Utils {
namespace {

constexpr std::string_view kAmountCharacters = "0123456789,. ";

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// The digits of an amount, and the separators that the store wrote between them.
struct Amount {
  std::string digits, decimalSeparator, groupSeparator;
  size_t decimals = 0;
};

Amount ReadAmount(std::string_view text) {
  std::string digits, last, previous;
  size_t sinceLast = 0;
  for (const char c : text) {
    if (IsDigit(c)) {
      digits += c;
      ++sinceLast;
    } else {
      previous = std::exchange(last, std::string(1, c));
      sinceLast = 0;
    }
  }
  if (last.empty() || sinceLast >= 3) return {.digits = digits, .groupSeparator = last};
  return {digits, last, previous, sinceLast};
}

}  // namespace

int VipDisCountPrice(int price, float factor) {
  const float product = factor * static_cast<float>(price);
  return FloorToInt(ParseNumber<double>(fmt::format("{:.6e}", product)).value_or(0));
}

int DiscountPercent(float factor) { return TruncateToInt(100 - std::nearbyint(factor * 100.0)); }

std::string MultiplyPriceString(std::string_view price, int multiplier) {
  if (price.empty() || multiplier < 2) return std::string(price);
  if (price.find_first_of(kAmountCharacters) == price.npos)
    return fmt::format("{}x {}", multiplier, price);

  const size_t start = std::ranges::find_if(price, IsDigit) - price.begin();
  size_t end = std::min(price.find_first_not_of(kAmountCharacters, start), price.size());
  while (end > start && !IsDigit(price[end - 1])) --end;
  const std::string_view prefix = price.substr(0, start), suffix = price.substr(end);

  const Amount amount = ReadAmount(price.substr(start, end - start));
  const std::optional<int64_t> value = ParseNumber<int64_t>(amount.digits);
  int64_t product;
  // With digits in the suffix, the amount has a separator that we do not know.
  if (!value || __builtin_mul_overflow(*value, multiplier, &product) ||
      std::ranges::any_of(suffix, IsDigit)) {
    return std::string(price);
  }

  const std::string digits = fmt::format("{:0{}}", product, amount.decimals + 1);
  const size_t whole = digits.size() - amount.decimals;
  return fmt::format("{}{}{}{}{}", prefix,
                     GroupDigits(digits.substr(0, whole), amount.groupSeparator),
                     amount.decimalSeparator, digits.substr(whole), suffix);
}

}  // namespace Utils
