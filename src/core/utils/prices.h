// The arithmetic of discounts. `factor` is the share of a price that is left to pay.
#pragma once

#include <string>
#include <string_view>

namespace Utils {

// The product's first 7 digits, from which the server rounds: 1.1 of 100 is just 110.
double DecimalProduct(int amount, float factor);
// Rounded down, but from the product's first 7 digits: 0.65 of 180 is 117, as the server has it.
int VipDisCountPrice(int price, float factor);
// 0.85 gives 15.
int DiscountPercent(float factor);

// A store's price text with its amount multiplied: "$1,234.56" times 2 is "$2,469.12". A text
// without a number gets "2x " in front.
std::string MultiplyPriceString(std::string_view price, int multiplier);

}  // namespace Utils
