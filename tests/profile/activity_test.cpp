/*
 * Checks when a player's time-limited activities run, with the fixture's own definition host
 * supplying the kill task and the novice period. Tests change that host, the activity, the
 * player's stats or the clock between two questions, so the answers have to follow live state. The
 * last two cases cover malformed offer data and first values taken from content.
 */
#include "data/activity/activity.h"

#include "data/tunables/user_local_profile_data.h"
#include "metagame/records/events/timed_events.h"
#include "profile/profile_definition_host.h"
#include "support/profile/profile_test.h"

namespace {

using namespace HandlerResponses;

struct RunningEvents : ProfileDefinitionHost {
  // An empty task is handed out as null, which stands for no running kill task.
  const Metagame::EventData* KillTaskData() const override { return task ? &*task : nullptr; }
  const HandlerResponses::NoviceRewardContent* NoviceRewardContent() const override {
    return &novice;
  }

  std::optional<Metagame::EventData> task;
  HandlerResponses::NoviceRewardContent novice;
};

struct Activities : ProfileTest {
  Activities() { world.Provide<DefinitionHost>(events); }

  std::shared_ptr<RunningEvents> events = std::make_shared<RunningEvents>();
  User::Activity& activity = User::Activity::Current();
};

TEST_F(Activities, APromotionNeedsItsTimeTheLevelAndAMarkedPack) {
  EXPECT_FALSE(activity.IsActiviteSoftPromotion());
  activity._doubleActivity = {
      .softLevel = 2, .softStartDate = Now(), .softEndDate = Now().AddHours(2)};
  EXPECT_FALSE(activity.IsActiviteSoftPromotion());
  // Three battles raise the player to level 2, the level the promotion asks for.
  player.SetStats({.Battles = 3});
  EXPECT_TRUE(activity.IsActiviteSoftPromotion());
  EXPECT_FALSE(activity.IsActiviteSoftPromotion(TestId("Coins")));
  Get<PackItemData>("Coins")->SetIsDoubleActivity(true);
  EXPECT_TRUE(activity.IsActiviteSoftPromotion(TestId("Coins")));
  // The clock now stands exactly on softEndDate, which no longer counts as inside.
  Pass(TimeSpan::FromHours(2));
  EXPECT_FALSE(activity.IsActiviteSoftPromotion(TestId("Coins")));
}

TEST_F(Activities, TheNewPlayersStepsRunUntilAllAreCollected) {
  activity._noviceActivity = {
      {{.id = 1, .totalKills = 3}, {.id = 2, .totalKills = 5}, {.id = 3, .totalKills = 8}}};
  NovicePeriod& period = events->novice.palyer_novice;
  period = {.startDate = Now().AddMinutes(1),
            .endDate = Now().AddDays(1),
            .initKill = 10,
            .rewardCollected = {1}};
  // 15 kills minus initKill 10 make 5: steps 1 and 2, at 3 and 5, are reached, and step 3, at 8,
  // is not. Step 1 is collected, so 2 is the first to claim.
  player.SetStats({.Kills = 15});
  EXPECT_EQ(activity.TryGetVictoryGiftFristCanClaimId(), 2);
  EXPECT_TRUE(activity.HasVictoryGiftAlert());
  period.rewardCollected.push_back(2);
  EXPECT_TRUE(activity.NoviceActivityRunning());
  EXPECT_FALSE(activity.HasVictoryGiftAlert());
  // Collecting the last step ends the run although endDate is still a day away.
  period.rewardCollected.push_back(3);
  EXPECT_FALSE(activity.NoviceActivityRunning());
}

TEST_F(Activities, AKillTaskCountsWhatItsOfferNames) {
  player.Data().SetOfferDatas(
      {{{.eventId = TestId("task"), .winAndKill = {.conditions = {{.id = 1, .totalWins = 2}}}}}});
  events->task = {
      .eid = TestId("task"),
      .info = {.startDate = Now().AddSeconds(0.9), .endDate = Now().AddDays(1), .initWin = 1}};
  // The offer names wins alone, so 50 kills add nothing. 2 wins minus initWin 1 make 1 of the 2
  // needed; 3 wins are enough.
  player.SetStats({.Wins = 2, .Kills = 50});
  EXPECT_FALSE(activity.HasVictoryGiftAlert());
  player.SetStats({.Wins = 3});
  EXPECT_TRUE(activity.HasVictoryGiftAlert());
}

TEST_F(Activities, UnknownThingsInOffersDoNoHarm) {
  const auto chain = User::ConjoinedOfferLocalData::Of(
      {{"soon", "2026-02-01 10:00:00"}, {}, "x", {TestId("Coins"), TestId("Unknown")}});
  // An unknown pack keeps its place as null, so readers of BuyPacks have to expect null entries.
  EXPECT_EQ(chain.BuyPacks, (std::vector<Def<PackItemData>>{Get<PackItemData>("Coins"), nullptr}));
  EXPECT_FALSE(chain.StartDate.IsSet());
  EXPECT_TRUE(chain.EndDate.IsSet());

  const auto offer = User::OfferPackLocalData::Of({"Odd", TestId("Monthly"), 24, TestId("Coins")});
  EXPECT_EQ(offer.Pack->Category(), PackCategory::Subscription);
  EXPECT_EQ(offer.Pack->Relation(), Get<PackItemData>("Coins"));
}

TEST_F(Activities, TheContentGivesTheFirstValues) {
  // The fixture has already called Current() in its own world, so the content is installed in a
  // fresh one before the first call there.
  World other;
  const World::Scope inOther(other);
  InstallProfileDefinitions({{"Activity", R"([{"name": "Events", "type": "User.Activity",
      "FunctionUnlockData": [{"type": "Drone", "levelData": "Level2"}]}])"}});
  EXPECT_EQ(User::Activity::Current().FunctionUnlockData.at(0).levelData->Level(), 2);
}

}  // namespace
