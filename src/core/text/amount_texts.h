// Amounts as the player reads them, with his separators.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace Utils {

// How amounts are shown; a service.
struct AmountDisplay {
  // Set by the window of the gift for five wins, whose amounts are shown in full while it is open.
  std::function<bool()> isVictoryGiftActive = [] { return false; };
};

// "99,999", "100K", "1,500M", "2B"
std::string MinifyLong(int64_t amount);
std::string FiveWinsMinifyLong(int64_t amount);
// "9999", "10K", "1.2M", "1.23B"; never rounded up.
std::string FormatNumber(int amount);
// "0.25 / 1.50 MB", in the unit that suits the total.
std::string FormatBytes(int64_t downloaded, int64_t total);

// At least two digits: "05".
std::string FixSize(int number);
void FixSize(int number, std::string& appendTo);
// Padded with zeros to `width`.
std::string IntToStyleStringType(int number, int width);
// For tiers: everything outside 1 to 8 is "IX".
std::string IntToRoman(int number);

}  // namespace Utils
