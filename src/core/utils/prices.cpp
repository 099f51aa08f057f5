/*
 * Works out discounted amounts and multiplies a store's price text. `VipDisCountPrice` floors what
 * `DecimalProduct` has rounded to 7 digits. `MultiplyPriceString` cuts the text into prefix,
 * amount and suffix, lets `ReadAmount` find the separators, multiplies the bare digits as an
 * integer and puts it all together again. A text it cannot read or multiply comes back unchanged.
 */
#include "core/utils/prices.h"

#include "core/fwd.h"
#include "core/text/number_format.h"
#include "engine/base/strings.h"
#include "engine/math/scalar.h"

namespace Utils {
namespace {

constexpr std::string_view kDigits = "0123456789", kAmountCharacters = "0123456789,. ";
constexpr std::array<std::string_view, 5> kSeparators{",", ".", " ", "\u00a0", "\u202f"};

// The digits of an amount, and the separators that the store wrote between them.
struct Amount {
  std::string digits, decimalSeparator, groupSeparator;
  size_t decimals = 0;
};

// No digits for a text with a separator that is none, as in "2 for $3".
Amount ReadAmount(std::string_view text) {
  std::string digits, last, previous;
  while (true) {
    const std::string_view run = text.substr(0, text.find_first_not_of(kDigits));
    digits += run;
    text.remove_prefix(run.size());
    if (text.empty()) {
      // Three or more digits at the end mean a group, so "1.234" is 1234, while "1.23" has 2
      // decimals.
      if (last.empty() || run.size() >= 3) return {.digits = digits, .groupSeparator = last};
      return {digits, last, previous, run.size()};
    }
    previous = std::exchange(last, text.substr(0, text.find_first_of(kDigits)));
    if (std::ranges::find(kSeparators, last) == kSeparators.end()) return {};
    text.remove_prefix(last.size());
  }
}

}  // namespace

double DecimalProduct(int amount, float factor) {
  const float product = factor * static_cast<float>(amount);
  // As a float, 0.65 times 180 is just below 117; writing it with 7 digits restores 117 before the
  // caller floors it.
  return ParseNumber<double>(fmt::format("{:.6e}", product)).value_or(0);
}

int VipDisCountPrice(int price, float factor) { return FloorToInt(DecimalProduct(price, factor)); }

// Rounded before subtracting: 0.85 as a float gives slightly over 85, which would leave 14 after
// truncation.
int DiscountPercent(float factor) { return TruncateToInt(100 - std::nearbyint(factor * 100.0)); }

std::string MultiplyPriceString(std::string_view price, int multiplier) {
  if (price.empty() || multiplier < 2) return std::string(price);
  if (price.find_first_of(kAmountCharacters) == price.npos)
    return fmt::format("{}x {}", multiplier, price);

  // Without a digit `end` wraps to 0 and `start` is no position, so the check must precede the
  // `substr` calls.
  const size_t start = price.find_first_of(kDigits), end = price.find_last_of(kDigits) + 1;
  if (start == price.npos) return std::string(price);
  const std::string_view prefix = price.substr(0, start), suffix = price.substr(end);

  const Amount amount = ReadAmount(price.substr(start, end - start));
  const std::optional<int64_t> value = ParseNumber<int64_t>(amount.digits);
  int64_t product;
  if (!value || __builtin_mul_overflow(*value, multiplier, &product)) return std::string(price);

  // Padded so that a digit stands before the decimals: "0.05" times 2 is 10, written "010", and
  // becomes "0.10".
  const std::string digits = fmt::format("{:0{}}", product, amount.decimals + 1);
  const size_t whole = digits.size() - amount.decimals;
  return fmt::format("{}{}{}{}{}", prefix,
                     GroupDigits(digits.substr(0, whole), amount.groupSeparator),
                     amount.decimalSeparator, digits.substr(whole), suffix);
}

}  // namespace Utils
