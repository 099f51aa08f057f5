/*
 * Checks discounts, the multiplying of price texts as a store writes them, and the comparison of
 * version texts.
 */
#include "core/utils/prices.h"

#include <gtest/gtest.h>

#include "core/utils/versions.h"

namespace {

using namespace Utils;

TEST(Prices, DiscountsIgnoreTheNoiseOfFloats) {
  EXPECT_EQ(VipDisCountPrice(100, 0.9f), 90);
  EXPECT_EQ(VipDisCountPrice(99, 0.85f), 84);
  // 0.65f is slightly below 0.65, so the exact product falls just short of 117 and plain cutting
  // could give 116.
  EXPECT_EQ(VipDisCountPrice(180, 0.65f), 117);
  for (int percent = 0; percent <= 100; ++percent)
    EXPECT_EQ(DiscountPercent((100 - percent) / 100.f), percent);
}

TEST(Prices, MultiplyingKeepsTheStoresSpelling) {
  // Separators, decimals and the currency's place stay as they were. FREE has no number to double
  // and gets a 2x, while the empty text and NOT SOLD don't; a number too large for 64 bits comes
  // back unchanged.
  const std::pair<const char*, const char*> doubled[] = {
      {"$1,234.56", "$2,469.12"},
      {"12,50 €", "25,00 €"},
      {"1.234 ₽", "2.468 ₽"},
      {"$99", "$198"},
      {"$0.05", "$0.10"},
      {"Rs. 1,500", "Rs. 3,000"},
      {"Rp 1.599.000.000", "Rp 3.198.000.000"},
      {"FREE", "2x FREE"},
      {"", ""},
      {"NOT SOLD", "NOT SOLD"},
      {"99999999999999999999", "99999999999999999999"},
      {"1\u00a0490 ₽", "2\u00a0980 ₽"}};
  for (const auto& [price, expected] : doubled) EXPECT_EQ(MultiplyPriceString(price, 2), expected);
  EXPECT_EQ(MultiplyPriceString("FREE", 1), "FREE");
}

TEST(Versions, OnlyANewerOrTheSameVersionCounts) {
  // Parts compare as numbers, so 1.10.0 is newer than 1.9.5. Versions with two or four parts give
  // -1, even 1.9.5.1.
  const std::pair<const char*, int> cases[] = {{"1.10.0", 1}, {"1.9.5", 0},    {"1.9.4", -1},
                                               {"1.9", -1},   {"1.9.5.1", -1}, {"x.9.6", 1},
                                               {"", -1}};
  for (const auto& [added, expected] : cases)
    EXPECT_EQ(CheckAddVersion(added, "1.9.5"), expected) << added;
}

}  // namespace
