/*
 * Checks when the advisor speaks and what it says. A counter spaces the suggestions by the
 * player's answers, a graph of questions finds the advice, and the advisor joins the two before a
 * battle. The first two are tested alone, and the last with a rich player.
 */
#include "garage/advisors/tank_advisor.h"

#include "data/tanks/part_name_level_pair.h"
#include "data/tanks/tank_upgrades.h"
#include "garage/advisors/advise_suggestion.h"
#include "support/game/game_test.h"

namespace {

TEST_F(AppTest, RefusalsSpaceSuggestionsOutAndAnswersAreKeptForEachPlayer) {
  AdviseCounter counter("one");
  // The interval doubles up to 12, then grows by 10, and stops at 60, where 52 + 10 would be 62.
  for (const int interval : {3, 6, 12, 22, 32, 42, 52, 60, 60}) {
    counter.RecordAdviceRefusedInternal();
    EXPECT_EQ(counter.Interval(), interval);
    EXPECT_EQ(counter.BattlesTillNextAdvise(), interval);
  }
  EXPECT_TRUE(counter.GiveBuySuggestion());
  // A new counter of the same name finds the stored refusals, while another name starts afresh.
  EXPECT_EQ(AdviseCounter("one").RefusalsInARoll(), 2);
  EXPECT_EQ(AdviseCounter("two").Interval(), 1);
  counter.ResetRefusalRecords();
  EXPECT_FALSE(counter.GiveBuySuggestion());
  // Each further acceptance takes off 3, but never goes below 1.
  for (const int interval : {10, 7, 4, 1, 1}) {
    counter.RecordAdviceAcceptedInternal();
    EXPECT_EQ(counter.Interval(), interval);
  }
}

TEST_F(AppTest, TheGraphAsksInDepthAndSkipsWhatIsPruned) {
  std::string asked;
  bool closed = false;
  const auto question = [&](const char* name, bool finds) {
    return [&asked, name, finds]() -> Advice {
      asked += name;
      return finds ? Advice(Catalogue::Current().tanks[0]) : Advice();
    };
  };
  int notified = 0;
  AdviseGraph graph([&] { return closed; });
  AdviseGraphNode& first = graph.Root.Add(AdviseType::NewTank, {.suggest = question("a", false)});
  first.Add(AdviseType::None, {.prune = [] { return true; }})
      .Add(AdviseType::NewTank, {.suggest = question("b", true)});
  first.Add(AdviseType::None, {.notify = [&] { ++notified; }})
      .Add(AdviseType::NewTank, {.suggest = question("c", true)});
  graph.Root.Add(AdviseType::NewTank, {.suggest = question("d", true)});

  AdviseWrapper advice;
  EXPECT_TRUE(graph.Advise(advice));
  EXPECT_EQ(advice.Type, AdviseType::NewTank);
  // "a" finds nothing, so its children are tried: "b" is pruned, "c" finds a tank, and "d" is no
  // longer asked.
  EXPECT_EQ(asked, "ac");
  EXPECT_EQ(notified, 1);
  closed = true;
  EXPECT_FALSE(graph.Advise(advice));
  // The wrapper still held the last advice, so a closed graph must also clear it.
  EXPECT_EQ(advice.Type, AdviseType::None);
  EXPECT_EQ(asked, "ac");
}

TEST_F(AppTest, TheAdvisorSuggestsWhatThePlayerCanHave) {
  SignInAs({.battles = 12});
  EditPlayer([](Json& record) {
    record.Set("softCurrency", 500'000);
    record.Set("hardCurrency", 5'000);
  });
  Resync();
  auto& advisor = App::Get<TankAdvisor>();
  AdviseWrapper advice;
  EXPECT_EQ(advisor.Counter().BattlesTillNextAdvise(), 1);
  // One battle is still to go, so nothing is suggested until the stats of one are put in.
  EXPECT_FALSE(advisor.AdviseBeforeBattle(advice));
  advisor.InjectBattleStats();

  // Each stronger tank is suggested once, and then come upgrades, never the same twice in a row.
  std::set<std::string> tanks;
  // Ends at the first advice that is not a tank; a repeated tank would fail the insert.
  while (advisor.AdviseBeforeBattle(advice) && advice.Type == AdviseType::NewTank)
    EXPECT_TRUE(tanks.insert(std::get<Def<TankData>>(advice.Suggestion)->AssetName()).second);
  ASSERT_EQ(advice.Type, AdviseType::UpgradeBuy);
  const auto first = std::get<std::shared_ptr<BuyablePartUpgrade>>(advice.Suggestion);
  EXPECT_TRUE(first->CanUpgrade());
  const auto second = AdviseSuggestion::BuyUpgrade();
  ASSERT_TRUE(second);
  EXPECT_NE(first->PartName(), second->PartName());
  EXPECT_FALSE(AdviseSuggestion::ClaimUpgrade());
}

}  // namespace
