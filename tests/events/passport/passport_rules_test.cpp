/*
 * Checks the rules that decide what a pass can claim and how rewards are grouped for display,
 * without opening a window. The fixture builds one small season and a pass that belongs to it, and
 * stores the season in the current activity, where PassportUtil looks it up. The tests then change
 * the pass and compare the lists and sums that come back.
 */
#include "data/activity/activity.h"
#include "data/chests/chest_data.h"
#include "events/passport/passport_util.h"
#include "metagame/records/events/military_merit.h"
#include "support/game/game_test.h"

namespace {

using enum PassportUtil::PassportRewardItemType;

// Three levels at 10, 20 and 30. The second has only an extra reward.
struct PassportRulesTest : AppTest {
  PassportRulesTest() {
    // The pass and the season share round and event id. The last checks of the first test raise
    // the pass's round alone to break this link.
    season.round = pass.round = 4;
    season.config.eventId = pass.eventId = kPlayer;
    season.contents = {{10, Coins(1), Coins(2)}, {20, {}, Coins(4)}, {30, Coins(8), {}}};
    User::Activity::Current()._militaryMerit = {{}, season};
  }
  static LocalAnnex Coins(int amount) {
    LocalAnnex annex;
    annex.softCurrency = amount;
    return annex;
  }

  User::MilitaryMeritData season;
  HandlerResponses::MilitaryMerit pass;
};

TEST_F(PassportRulesTest, OnlyReachedAndUnclaimedLevelsCount) {
  struct Case {
    int score;
    bool hasExtra;
    std::vector<int> received, receivedExtra;
    bool claimable;
    std::vector<int> normal, extra;
    size_t pool;
  };
  // The pool counts unclaimed extra rewards of reached levels, even when the track is locked: 29
  // points without it give 2, from levels 10 and 20. With it and level 10 claimed, 1 is left.
  const Case cases[] = {
      {9, true, {}, {}, false, {}, {}, 0},
      {10, false, {}, {}, true, {10}, {}, 1},
      {29, false, {10}, {}, false, {20}, {}, 2},  // The level's normal reward is empty.
      {29, true, {10}, {10}, true, {20}, {20}, 1},
      {30, true, {10, 20, 30}, {10, 20, 30}, false, {}, {}, 0},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.score);
    pass.totalScores = each.score;
    pass.hasExtraRewards = each.hasExtra;
    pass.receivedRewards = each.received;
    pass.receivedExtraRewards = each.receivedExtra;
    std::vector<int> normal, extra;
    EXPECT_EQ(PassportUtil::HasRewards(&pass, normal, extra), each.claimable);
    EXPECT_EQ(normal, each.normal);
    EXPECT_EQ(extra, each.extra);
    EXPECT_EQ(PassportUtil::GetAccumulationRewardPool(&pass).size(), each.pool);
  }
  // All three normal rewards would now be claimable, but the pass is in round 5 and the season in
  // round 4, so nothing is announced.
  pass.totalScores = 30;
  pass.receivedRewards.clear();
  ++pass.round;
  EXPECT_FALSE(PassportUtil::Notification(&pass));
  EXPECT_FALSE(PassportUtil::Notification(nullptr));
}

TEST_F(PassportRulesTest, GroupedRewardsAddUpAndTheLastAddedItemStandsLast) {
  const auto& chests = Catalogue::Current().chests;
  LocalAnnex first = Coins(100), second = Coins(100);
  // The first chest comes again in the second annex. It is counted as 2 and moves behind the
  // other, so it is expected at index 1.
  first.chests = {chests[0], chests[1]};
  second.chests = {chests[0]};
  const std::vector annexes{first, second};
  PassportUtil::RewardGroups groups = PassportUtil::GetRewardItems(annexes);
  ASSERT_EQ(groups[SoftCurrency].size(), 1u);
  EXPECT_EQ(groups[SoftCurrency][0].amount, 200);
  ASSERT_EQ(groups[Chests].size(), 2u);
  EXPECT_EQ(groups[Chests][1].id, chests[0]->UniqueId());
  EXPECT_EQ(groups[Chests][1].amount, 2);

  // The text picks the side of a level: "all" gives 1 + 2, "extra" gives 4 and the empty one gives
  // the normal 8, together 15. The fourth entry has no level and adds nothing.
  const auto& levels = season.contents;
  const auto shown = PassportUtil::ConvertShowDatas(
      {{1, {"all", &levels[0]}}, {2, {"extra", &levels[1]}}, {3, {"", &levels[2]}}, {4, {}}});
  EXPECT_EQ(shown.at(SoftCurrency)[0].amount, 15);
}

}  // namespace
