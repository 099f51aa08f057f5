/*
 * Pins down the arithmetic of championships: prices, day counts, prizes by rank, the order of
 * standings and the choice of the worst match. The rules are plain functions without shared state,
 * so the tests feed them tables of arguments and compare whole rows of results.
 */
#include "data/competitions/championship_rules.h"

#include <gmock/gmock.h>

namespace {

using namespace ChampionshipRules;
using testing::ElementsAre;

auto Each(auto of, std::initializer_list<int> arguments) {
  std::vector<int> results;
  for (const int argument : arguments) results.push_back(of(argument));
  return results;
}

TEST(ChampionshipRules, PricesAndDays) {
  // Up to five burns the price grows by 1.5 and drops its fraction: 10 * 1.5 * 1.5 is 22.5, giving
  // 22. The sixth falls back to 25, and growth is slower from there.
  EXPECT_THAT(Each([](int burnt) { return BurnCost(10, 3, 1.5f, burnt); },
                   {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10}),
              ElementsAre(10, 15, 22, 33, 50, 75, 25, 27, 28, 30, 31));
  // With 0 as the second argument the growth never falls back: 50 * 2^10 is 51,200.
  EXPECT_EQ(BurnCost(50, 0, 2, 10), 51'200);
  // 1.4f lies just below 1.4, so cutting off the exact product would give 69. The same holds for
  // 0.9f below.
  EXPECT_EQ(BurnCost(50, 0, 1.4f, 1), 70);
  EXPECT_EQ(EntryCost(150, 0.9f), 135);
  EXPECT_EQ(EntryCost(150, {}), 150);
  // Up to three hours beyond a full day start no new one: 27 hours are 1 day, 28 are 2. Three
  // hours alone still count as a day.
  EXPECT_THAT(Each([](int hours) { return TotalDays(TimeSpan::FromHours(hours)); },
                   {0, 3, 24, 26, 27, 28, 51, 52, 75, 76}),
              ElementsAre(0, 1, 1, 1, 1, 2, 2, 3, 3, 4));
}

TEST(ChampionshipRules, EachPlaceGetsItsShare) {
  const UniqueId shell = UniqueId::NamespaceDNS, medal = UniqueId::NamespaceURL;
  std::vector<HandlerResponses::ChampionshipRewards> brackets(3);
  brackets[0] = {.rank = 1, .soft = 1000, .patterns = {shell}, .medal = medal};
  brackets[0].ammo[shell] = 5;
  brackets[1] = {.rank = 4, .soft = 400};
  brackets[2] = {.rank = 10, .soft = 100};
  // Ranks between two brackets are interpolated: from 1000 at rank 1 to 400 at rank 4 is 200 a
  // place. Rank 0 and ranks past the last bracket get nothing.
  EXPECT_THAT(Each([&](int rank) { return PrizeOf(brackets, rank).soft; },
                   {0, 1, 2, 3, 4, 5, 7, 10, 11, 500}),
              ElementsAre(0, 1000, 800, 600, 400, 350, 250, 100, 0, 0));
  // Ammo missing from the worse bracket counts as 0, and fractions round up: 3.33 gives 4, 1.67
  // gives 2.
  EXPECT_EQ(PrizeOf(brackets, 2).ammo.ValueOr(shell), 4);
  EXPECT_EQ(PrizeOf(brackets, 3).ammo.ValueOr(shell), 2);
  // Whole things come from the better bracket, the medal from the worse one.
  EXPECT_THAT(PrizeOf(brackets, 3).patterns, ElementsAre(shell));
  EXPECT_TRUE(PrizeOf(brackets, 3).medal.IsEmpty());
  EXPECT_TRUE(PrizeOf(brackets, 5).patterns.empty());
}

TEST(ChampionshipRules, TheOrderAndTheWorstMatch) {
  const UniqueId low = "00000000-0000-4000-8000-000000000001"_id,
                 high = "f0000000-0000-4000-8000-000000000001"_id;
  // Each row is settled by a later criterion: higher second value, higher third, lower fifth, then
  // lower id. The fourth value plays no part here.
  const Standing cases[][2] = {{{high, 9, 0, 9, 9}, {low, 8, 9, 0, 1}},
                               {{high, 9, 3, 9, 9}, {low, 9, 2, 0, 1}},
                               {{high, 9, 3, 9, 2}, {low, 9, 3, 0, 3}},
                               {{low, 9, 3, 9, 2}, {high, 9, 3, 0, 2}}};
  for (const auto& [first, second] : cases) {
    EXPECT_TRUE(StandsBefore(first, second, false));
    EXPECT_FALSE(StandsBefore(second, first, false));
  }
  // With true the third value leads and a tie goes to the lower fourth; 0 against 99 in the second
  // is ignored.
  EXPECT_TRUE(StandsBefore({high, 0, 10, 3}, {low, 99, 10, 5}, true));
  EXPECT_TRUE(StandsBefore({high, 0, 11, 9}, {low, 99, 10, 0}, true));

  // The lowest first value wins, and a tie goes to the lower second one: 3 with 1 beats 3 with 4.
  // A full tie keeps the earlier index, and too few entries give -1.
  EXPECT_EQ(WorstMatch(std::array{5, 3, 3, 7}, std::array{2, 4, 1, 3}, 4), 2);
  EXPECT_EQ(WorstMatch(std::array{3, 3}, std::array{2, 2}, 2), 0);
  EXPECT_EQ(WorstMatch(std::array{2, 1, 1}, std::array{0, -3, -5}, 3), 2);
  EXPECT_EQ(WorstMatch(std::array{5, 3}, {}, 3), -1);
  EXPECT_EQ(WorstMatch({}, {}, 0), -1);
}

}  // namespace
