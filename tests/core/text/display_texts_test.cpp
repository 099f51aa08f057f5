/*
 * Checks the short texts shown for amounts, byte counts, remaining times and cut strings, mostly
 * by running tables of input and expected text through a formatter. The world supplies services
 * that some formatters consult, such as the number style, and a test changes a service before it
 * formats.
 */
#include "core/text/amount_texts.h"
#include "core/text/format.h"
#include "core/text/plain_texts.h"
#include "core/text/time_texts.h"
#include "support/engine/world_test.h"

namespace {

using namespace Utils;
using DisplayTexts = WorldTest;
template <class T>
using Cases = std::vector<std::pair<T, std::string>>;

TEST_F(DisplayTexts, AmountsAreShortenedDownwards) {
  // Digits are cut, not rounded: 99,999,999 stays 99,999K. K begins at 100,000 and M at
  // 100,000,000, but B begins at the largest 32-bit int, so one less still reads 2,147M.
  for (const auto& [amount, text] : Cases<int64_t>{{99'999, "99,999"},
                                                   {100'000, "100K"},
                                                   {99'999'999, "99,999K"},
                                                   {100'000'000, "100M"},
                                                   {2'147'483'646, "2,147M"},
                                                   {2'147'483'647, "2B"},
                                                   {-5'000, "-5,000"}}) {
    EXPECT_EQ(MinifyLong(amount), text);
  }
  // Here K begins at 10,000 and smaller numbers get no separator. Millions keep one decimal and
  // billions two, without trailing zeros: 1,099,999 gives 1M.
  for (const auto& [amount, text] : Cases<int>{{9'999, "9999"},
                                               {10'000, "10K"},
                                               {999'999, "999K"},
                                               {1'000'000, "1M"},
                                               {1'099'999, "1M"},
                                               {1'100'000, "1.1M"},
                                               {100'000'000, "100M"},
                                               {1'000'000'000, "1B"},
                                               {1'234'567'890, "1.23B"}}) {
    EXPECT_EQ(FormatNumber(amount), text);
  }
  Service<AmountDisplay>().isVictoryGiftActive = [] { return true; };
  EXPECT_EQ(FiveWinsMinifyLong(100'000), "100000");
}

TEST_F(DisplayTexts, NumbersTakeThePlayersSeparators) {
  Service<NumberStyle>() = NumberStyle::Of("de_DE");
  EXPECT_EQ(MinifyLong(12'345), "12.345");
  EXPECT_EQ(FormatNumber(1'234'567), "1,2M");
  EXPECT_EQ(Format("{0:N1} {1}", 1234.5, 0.5), "1.234,5 0,5");
  EXPECT_EQ(FormatInvariant("{0:N1} {1}", 1234.5, 0.5), "1,234.5 0.5");
}

TEST_F(DisplayTexts, TheTotalChoosesTheUnitOfBytes) {
  EXPECT_EQ(FormatBytes(-1, 10), "");
  EXPECT_EQ(FormatBytes(100, 511), "100 / 511 B");
  // The unit changes at half of the next one: a total of 512 bytes is already 0.5 KB.
  EXPECT_EQ(FormatBytes(0, 512), "0.00 / 0.5 KB");
  EXPECT_EQ(FormatBytes(128 << 10, 512 << 10), "0.13 / 0.50 MB");
  EXPECT_EQ(FormatBytes(1 << 20, 512 << 20), "0.00 / 0.50 GB");
}

TEST_F(DisplayTexts, RemainingTimes) {
  // The formats differ in rounding. FormatTimeSpan rounds seconds up, so 86,399.001 becomes a full
  // day, while FormatTimeSpanWithoutDay cuts 61.9 to 61. FuelTimeSpanNotDay drops whole days, so
  // 25 hours read 01:00:00, and FormatTimeSpanCountDown gives 1M even for a negative time.
  const std::pair<std::string (*)(TimeSpan), Cases<double>> formats[] = {
      {FormatTimeSpan,
       {{0, "00:00:00"},
        {-5, "00:00:00"},
        {0.001, "00:00:01"},
        {5, "00:00:05"},
        {86'399.001, "1d 0h"},
        {53 * 3600, "2d 5h"}}},
      {FormatTimeSpanWithoutDay, {{50 * 3600, "50:00:00"}, {61.9, "00:01:01"}}},
      {FuelTimeSpanNotDay, {{-9, "00:00"}, {59.5, "01:00"}, {25 * 3600, "01:00:00"}}},
      {FormatTimeSpanCountDownShort, {{119, "1m"}, {3600, "60m"}, {2.5 * 3600, "3h"}}},
      {FormatTimeSpanCountDown,
       {{-1, "1M"}, {30, "1M"}, {3600, "60M"}, {5400, "2H"}, {36 * 3600, "2D"}}},
  };
  for (const auto& [format, cases] : formats) {
    for (const auto& [seconds, text] : cases)
      EXPECT_EQ(format(TimeSpan::FromSeconds(seconds)), text);
  }
  EXPECT_EQ(ConvertToTimer(59.9f), "59");
  EXPECT_EQ(ConvertToTimer(125.5f), "2:05");
}

TEST_F(DisplayTexts, TruncateCountsSixteenBitUnits) {
  EXPECT_EQ(Truncate("танк", 3), "тан");
  // The emoji takes two units, so a limit of 2 would split it and it is left out whole.
  EXPECT_EQ(Truncate("a😀b", 2), "a");
  EXPECT_EQ(Truncate("a😀b", 3), "a😀");
  EXPECT_EQ(Truncate("ab", 5), "ab");
}

}  // namespace
