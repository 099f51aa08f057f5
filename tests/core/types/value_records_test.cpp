/*
 * Checks small value types and how they are read from and written to JSON: nullables, ranges,
 * times built from parts, offers with dates, and ids. Read parses a text and converts it, so a
 * case can state the stored form directly.
 */
#include "core/types/nullable.h"
#include "core/types/ranges.h"
#include "core/types/time_records.h"
#include "core/utils/json_conversions.h"
#include "engine/base/ordered_map.h"
#include "support/engine/world_test.h"

namespace {

using ValueRecords = WorldTest;

template <class T>
T Read(std::string_view text) {
  return DeserializeObject<T>(Json::Parse(text).value());
}

TEST_F(ValueRecords, NullablesReadBothSpellings) {
  EXPECT_EQ(Read<NullableInt>("3"), NullableInt(3));
  EXPECT_EQ(Read<NullableInt>(R"({"_hasValue": true, "_value": 3})"), NullableInt(3));
  // The flag decides: with _hasValue false the stored 3 is ignored.
  EXPECT_EQ(Read<NullableInt>(R"({"_hasValue": false, "_value": 3})").ToNullable(), std::nullopt);
  EXPECT_FALSE(Read<NullableBool>("null").HasValue());
  EXPECT_THROW(Read<NullableInt>(R"("three")"), InvalidConversionError);
  EXPECT_NE(NullableInt(), NullableInt(0));
  // Two NaNs count as equal here, unlike plain floats.
  EXPECT_EQ(NullableFloat(NAN), NullableFloat(NAN));
}

TEST_F(ValueRecords, RandomIntLeavesOutTheMaximum) {
  std::set<int> drawn;
  // The bounds lose their fractions, 1.9 to 1 and 3.9 to 3, and 3 is left out.
  for (int i = 0; i < 100; ++i) drawn.insert(Utils::Range{1.9f, 3.9f}.RandomInt());
  EXPECT_THAT(drawn, testing::ElementsAre(1, 2));
}

TEST_F(ValueRecords, TimesComeFromTheirParts) {
  // Parts needn't fit their unit: one day and 90 minutes make 25.5 hours.
  const TimeSpan span = Read<Utils::TimeSpanWrapper>(R"({"_days": 1, "_minutes": 90})");
  EXPECT_EQ(span, TimeSpan::FromHours(25.5));
  EXPECT_EQ(Utils::TimeSpanWrapper(-span).ToTimeSpan(), -span);
  EXPECT_EQ(
      Read<Utils::DateTimeWrapper>(R"({"_year": 2026, "_month": 2, "_day": 28})").ToDateTime(),
      DateTime(2026, 2, 28));
  // An impossible date gives an unset one instead of an error.
  EXPECT_FALSE(Read<Utils::DateTimeWrapper>(R"({"_year": 2026, "_month": 2, "_day": 30})")
                   .ToDateTime()
                   .IsSet());
}

TEST_F(ValueRecords, AnOfferIsValidBetweenItsDates) {
  const DateTime start(2026, 3, 1), end(2026, 3, 2);
  // With its offset of three hours the second date is midnight UTC, the same moment as end. Both
  // dates themselves lie outside the offer.
  const Utils::LimitedTimeOffer offer("2026-03-01T00:00:00Z", "2026-03-02T03:00:00+03:00");
  EXPECT_FALSE(offer.IsValid(start));
  EXPECT_TRUE(offer.IsValid(start.AddSeconds(1)));
  EXPECT_FALSE(offer.IsValid(end));
  EXPECT_EQ(offer.RemainingTime(end.AddHours(1)), TimeSpan::FromHours(-1));

  // Dates without an offset are taken as local time.
  const Utils::LimitedTimeOffer local("2026-03-01", "2026/03/02 18:30"), open("2026-03-01", "soon");
  EXPECT_EQ(local.StartDate().value().ToLocal(), start);
  EXPECT_EQ(local.EndDate().value().ToLocal(), end.AddHours(18.5));
  EXPECT_EQ(Utils::ParseOfferDate("3/2/2026").value().ToLocal(), end);
  EXPECT_EQ(Utils::ParseOfferDate("3/2/26, 6:30 PM").value().ToLocal(), end.AddHours(18.5));
  // An end that can't be read leaves the offer valid even before its start, with no remaining
  // time.
  EXPECT_TRUE(open.IsValid(DateTime::Min()));
  EXPECT_EQ(open.RemainingTime(start), TimeSpan::Zero());
}

TEST_F(ValueRecords, ConvertToAndFromJson) {
  EXPECT_EQ(Read<UniqueId>(R"("no id")"), UniqueId::Empty);
  EXPECT_THROW(Read<UniqueId>("null"), InvalidConversionError);
  EXPECT_EQ(Read<std::optional<Utils::Range>>("null"), std::nullopt);
  EXPECT_EQ(ExtensionMethods::ToJson(std::vector<Utils::Range>{{1, 2}, {3, 4}}, &Utils::Range::Max),
            Json(Json::Array{2, 4}));
  // Keys become strings and keep the order of insertion, so 7 stays before 2.
  EXPECT_EQ(ExtensionMethods::ToJson(OrderedMap<int, bool>{{7, true}, {2, false}}).ToString(),
            R"({"7":true,"2":false})");
}

}  // namespace
