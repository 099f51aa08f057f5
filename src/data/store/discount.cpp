/*
 * Turns a price into the discounted one, never below 0, by way of FloorOfShare, which
 * SimpleDiscount subtracts and SocialItemDiscount uses to round up.
 */
#include "data/store/discount.h"

#include "core/text/format.h"
#include "engine/base/strings.h"

namespace {

// floor(share * price), in whole numbers.
double FloorOfShare(float share, int price) {
  // Within these bounds the digits times an int price, and the divisor of at most 10^16, fit in 64
  // bits.
  if (!(std::abs(share) >= 1e-10f && std::abs(share) < 1e6f))
    return std::floor(double{share} * price);
  const std::string text = fmt::format("{:+.6e}", share);  // "+3.500000e-01"
  // 0.35 gives 3500000 and a divisor of 10^7, so its share of 20 is 7; the float lies just below
  // 0.35, and its plain product would floor to 6.
  const int64_t digits = std::stoll(Replace(text.substr(0, 9), ".", ""));
  int64_t divisor = 1;
  for (int exponent = std::stoi(text.substr(10)); exponent < 6; ++exponent) divisor *= 10;
  const auto [whole, rest] = std::div(digits * price, divisor);
  return static_cast<double>(whole - (rest < 0));
}

std::string WithPercentage(const LocalizationKey& key, float share) {
  return key.GetLocalized(Format("{0:0%}", share));
}

}  // namespace

int SimpleDiscount::Apply(int price) const {
  return std::max(0, TruncateToInt(price - FloorOfShare(_value, price)));
}

bool SimpleDiscount::Matches(const IBuyable& buyable) const {
  return std::ranges::all_of(_filters, [&](const Filter& accepts) { return accepts(buyable); });
}

std::string SimpleDiscount::Format(const LocalizationKey& key) const {
  return WithPercentage(key, _value);
}

std::string SimpleDiscount::ToString() const {
  return fmt::format("[SimpleDiscount: Value={}]", _value);
}

int SocialItemDiscount::Apply(int price) const {
  // Flooring the negated share rounds up: 0.35 of 10 is -3.5, which floors to -4, so 4 is paid.
  return std::max(0, TruncateToInt(-FloorOfShare(-_value, price)));
}

std::string SocialItemDiscount::Format(const LocalizationKey& key) const {
  return WithPercentage(key, _value);
}
