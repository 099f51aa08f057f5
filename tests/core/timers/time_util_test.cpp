/*
 * Checks compact durations, the overlap of date intervals, dates packed into an integer and a
 * count-down that runs on a component of the test world.
 */
#include "core/timers/time_util.h"

#include "support/engine/world_test.h"

namespace {

TEST(TimeUtilTest, DurationsAreCompact) {
  // Zero parts at the end are dropped, as 3660 gives 01h 01m, but a zero between others stays, as
  // in 01h 00m 05s. The case of 25 hours keeps all three parts.
  const std::pair<double, const char*> cases[] = {
      {-5, "00s"},           {0, "00s"},        {59, "59s"},
      {60, "01m"},           {61, "01m 01s"},   {3600, "01h"},
      {3605, "01h 00m 05s"}, {3660, "01h 01m"}, {90'000, "25h 00m 00s"}};
  for (const auto& [seconds, text] : cases)
    EXPECT_EQ(TimeUtil::ToTimeString(TimeSpan::FromSeconds(seconds)), text);
}

TEST(TimeUtilTest, IntervalsThatTouchOverlap) {
  const DateTime day(2026, 3, 1);
  EXPECT_TRUE(TimeUtil::IsCollapsed(day, day.AddDays(1), day.AddDays(1), day.AddDays(2)));
  EXPECT_TRUE(TimeUtil::IsCollapsed(day, day.AddDays(9), day.AddDays(2), day.AddDays(3)));
  EXPECT_FALSE(TimeUtil::IsCollapsed(day, day.AddDays(1), day.AddDays(2), day.AddDays(3)));
  EXPECT_EQ(TimeUtil::ParseIntToDateTime(20260301), day);
  // February has no 30th, so the result is the minimum date.
  EXPECT_EQ(TimeUtil::ParseIntToDateTime(20260230), DateTime::Min());
}

TEST_F(WorldTest, ACountDownEndsAfterOne) {
  std::vector<int> numbers;
  bool done = false;
  Component& owner = Add();
  TimeUtil::CountDown(
      owner, 3, false, [&](int left) { numbers.push_back(left); }, [&] { done = true; });
  // The 3.5 seconds leave a margin after the last number; 0 isn't reported, done is called
  // instead.
  for (int i = 0; i < 35; ++i) world.Step(0.1f);
  EXPECT_THAT(numbers, testing::ElementsAre(3, 2, 1));
  EXPECT_TRUE(done);
}

}  // namespace
