/*
 * Checks the placeholder formatter with one argument against expected texts, then with faulty
 * texts that must come back unchanged.
 */
#include "core/text/format.h"

#include "support/engine/world_test.h"

namespace {

TEST(Format, FillsPlaceholders) {
  // Halves round away from zero, so 2.5 gives 3. A float is rounded by its short decimal form:
  // 2.675f is stored slightly below 2.675 yet gives 2.68. A result of zero loses its minus, as
  // -0.04 does, and a width counts characters, not bytes.
  const struct {
    const char* text;
    FormatArgument argument;
    const char* expected;
  } cases[] = {
      {"{0} and {0}", "x", "x and x"},
      {"{{{0}}}", 5, "{5}"},
      {"{0}", true, "True"},
      {"{0}", 1.1f * 3, "3.3"},
      {"{0}", DayOfWeek::Monday, "Monday"},
      {"[{0}]", std::optional<int>(), "[]"},
      {"{0:N0}", "text", "text"},
      {"{0:N0}", -1234567, "-1,234,567"},
      {"Tier {0:R}", 3, "Tier III"},
      {"{0:N0}", INT64_MIN, "-9,223,372,036,854,775,808"},
      {"{0:N0}", 999.5, "1,000"},
      {"{0:D2}", 7, "07"},
      {"{0:d2}", -7, "-07"},
      {"{0:X2}", 10, "0A"},
      {"{0:F2}", 2.675f, "2.68"},
      {"{0:F1}", -0.04, "0.0"},
      {"{0:F0}", 2.5, "3"},
      {"{0:F2}", 1e-7, "0.00"},
      {"{0:F0}", 1e20, "100000000000000000000"},
      {"{0:F1}", NAN, "NaN"},
      {"{0:P0}", 0.155f, "16%"},
      {"{0:0.##}", 1.5, "1.5"},
      {"{0:0.##}", 2, "2"},
      {"{0:00.0000}", 1.25, "01.2500"},
      {"{0:#,0}", 0, "0"},
      {"{0:+0.0%}", 0.5, "+50.0%"},
      {"[{0,4}|{0,-4}]", "да", "[  да|да  ]"},
      {"{0:mm}:{0:ss}", TimeSpan::FromSeconds(65), "01:05"},
      {"{0:d\\.hh}", TimeSpan::FromHours(50), "2.02"},
      {"{0:yyyy-MM-dd}", DateTime(2026, 3, 1), "2026-03-01"},
  };
  for (const auto& [text, argument, expected] : cases)
    EXPECT_EQ(Format(text, argument), expected) << text;
}

TEST(Format, LeavesAFaultyTextAsItIs) {
  // One bad placeholder keeps the whole text, so the valid {0} before {1} isn't filled in either.
  // D2 is refused because 1.5 isn't a whole number.
  for (const char* text : {"{0} {1}", "{0", "0}", "{}", "{name}", "{-1}", "{0,x}", "{0,999999999}",
                           "{0:D2}", "{0:Q}", "{0:F999999999}x{"}) {
    EXPECT_EQ(Format(text, 1.5), text);
  }
}

}  // namespace
