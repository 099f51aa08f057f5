/*
 * Turns amounts, download sizes and tier numbers into short texts. The functions for large amounts
 * and sizes pick a unit by threshold, scale the value, and leave rounding and separators to
 * `Format`. The padding functions use `fmt` instead, so their result does not depend on the
 * player's language.
 */
#include "core/text/amount_texts.h"

#include "core/text/format.h"
#include "engine/world/world.h"

namespace Utils {

std::string MinifyLong(int64_t amount) {
  // Billions begin at INT32_MAX, not at a round number: 2,147,483,646 still gives "2,147M", and
  // one more gives "2B". The whole division drops the rest, and negative amounts fall through to
  // the last line in full.
  if (amount >= INT32_MAX) return Format("{0:N0}B", amount / 1'000'000'000);
  if (amount >= 100'000'000) return Format("{0:N0}M", amount / 1'000'000);
  if (amount >= 100'000) return Format("{0:N0}K", amount / 1'000);
  return Format("{0:N0}", amount);
}

std::string FiveWinsMinifyLong(int64_t amount) {
  return Service<AmountDisplay>().isVictoryGiftActive() ? std::to_string(amount)
                                                        : MinifyLong(amount);
}

// Half a unit of the last digit is taken off, so that the format's rounding truncates.
std::string FormatNumber(int amount) {
  if (amount < 10'000) return std::to_string(amount);
  // 10,000 less 500 is 9.5 thousands, which rounds up to "10K"; 10,999 becomes 10.499 and stays
  // "10K".
  if (amount < 1'000'000) return Format("{0:#,.}K", amount - 500);
  if (amount < 100'000'000) return Format("{0:#,,.#}M", amount - 50'000);
  if (amount < 1'000'000'000) return Format("{0:#,,.}M", amount - 500'000);
  return Format("{0:#,,,.##}B", amount - 5'000'000);
}

std::string FormatBytes(int64_t downloaded, int64_t total) {
  constexpr int64_t kKB = 1024, kMB = kKB * kKB, kGB = kMB * kKB;
  const auto inUnits = [&](std::string_view text, int64_t unit) {
    // Divides in whole numbers down to the next finer unit, then by 1024 as a fraction: 262,144
    // bytes in MB are 256 / 1024, or 0.25.
    const int64_t finer = unit / kKB;
    return Format(text, downloaded / finer / 1024.0, total / finer / 1024.0);
  };
  if (downloaded < 0 || total < 0) return "";
  if (total < kKB / 2) return Format("{0} / {1} B", downloaded, total);
  // The total alone picks the unit, which begins at half of itself: a total of 524,288 bytes is
  // written as "0.50 MB".
  if (total < kMB / 2) return inUnits("{0:0.00} / {1:0.0} KB", kKB);
  if (total < kGB / 2) return inUnits("{0:0.00} / {1:0.00} MB", kMB);
  return inUnits("{0:0.00} / {1:0.00} GB", kGB);
}

std::string FixSize(int number) { return fmt::format("{:02}", number); }

void FixSize(int number, std::string& appendTo) { appendTo += FixSize(number); }

std::string IntToStyleStringType(int number, int width) {
  // `fmt` throws on a negative width, so the smallest one is 1.
  return fmt::format("{:0{}}", number, std::max(width, 1));
}

std::string IntToRoman(int number) {
  constexpr std::array kNumerals{"I", "II", "III", "IV", "V", "VI", "VII", "VIII"};
  return number >= 1 && number <= 8 ? kNumerals[number - 1] : "IX";
}

}  // namespace Utils
