// The slots of the troop: what opens them, how they are built, and what they pay.
#include "app/clock.h"
#include "data/activity/activity.h"
#include "data/gear/ammo_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/home/home_fixture.h"
#include "garage/rewards/cells/common_reward_item.h"
#include "garage/troop/slot_facts.h"
#include "garage/troop/unlock_tank_slot_pop.h"
#include "garage/troop_editor/tank_troop_editor.h"
#include "metagame/records/store/orders.h"
#include "metagame/session/metagame_handler_client.h"
#include "support/game/holdings.h"
#include "support/game/reveal.h"

namespace {

using enum TankSlotStatus;

// Takes a slot of the troop from Locked through CanUnlock, Unlocking and CanClaim to Unlocked, and
// checks what each step asks and pays. Become and FinishBuilding write the server's record and
// resync, so the client learns of the new state as it would from any other change there. StatusOf
// then tells what the client makes of it. Slot 0 holds the first tank, so building starts with
// slot 1, whose rules and reward are entry 0 of equipTanks in the activity. Time is moved by
// PassTime or by writing an end that has already passed.
class TroopSlotsTest : public Home {
 protected:
  // A beginner who has reached this much, and has one tank.
  void Become(int battles, int score) {
    EditPlayer([=](Json& record) {
      record.Set("totalBattles", battles);
      record.Set("totalScore", score);
    });
    Resync();
    Rest();
  }
  // The second slot has just been built.
  void FinishBuilding() {
    // The end lies a minute in the past and nothing marks the slot as claimed, so it is ready to
    // be claimed right after the resync.
    EditPlayer([over = App::ServerTime() - TimeSpan::FromMinutes(1)](Json& record) {
      record.Set(
          "buildFactory",
          Json::Object{{"equipTanks", Json::Array{Json::Object{
                                          {"soltIndex", 1}, {"buildOverTime", WriteJson(over)}}}}});
    });
    Resync();
  }
  void ExpectBothSidesAgree() {
    Wait(0.5);
    EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));
    EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
  }
  // By itself, in its turn.
  bool PopupComes() {
    // Other windows may come first. While one of them covers the page and nothing is moving, it is
    // closed, until the slot's popup is on top. Waiting for the movement to end keeps a window
    // from being closed while it still opens or shuts.
    return PlayUntil([this] {
      const bool isOnTop = Stack().IsOnTop(Popup());
      if (!isOnTop && Stack().Count() > 1 && !ui.WindowsMove()) Stack().Back();
      return isOnTop;
    });
  }
  static TankSlotStatus StatusOf(int slot) {
    return TankSlotBuildFactoryManager::GetTankSlotStatus(slot);
  }
  static Ref<UnlockTankSlotPop> Popup() { return ui::Get<UnlockTankSlotPop>(); }
  void TapSlot(int slot) {
    ui.Tap(Bottom()->SlotView(slot), "button");
    ui.Settle();
  }
};

TEST_F(TroopSlotsTest, TheStatusFollowsRankBattlesRecordAndClock) {
  Enter({.battles = 1});
  // Read once, so the case that ends at this very moment has reached its end by the time it is
  // checked.
  const DateTime now = App::ServerTime();
  const Def<RankData> rank = Catalogue::Current().Find<RankData>("Private");
  const int score = static_cast<int>(rank->ScoreNeeded());
  using Record = HandlerResponses::BuildSolt;
  struct Case {
    int score, battles;
    std::optional<Record> record;
    TankSlotStatus status;
  };
  // Without a record both conditions count: 50 battles do not make up for one missing point of
  // score, and with enough score 2 battles are too few but 3 will do. With a record the score and
  // the battles no longer matter, which is why they are 0 there. A record without an end is still
  // Unlocking.
  const Case cases[] = {
      {score - 1, 50, {}, Locked},
      {score, 2, {}, Locked},
      {score, 3, {}, CanUnlock},
      {0, 0, Record{.soltIndex = 1}, Unlocking},
      {0, 0, Record{.soltIndex = 1, .buildOverTime = now.AddMinutes(1)}, Unlocking},
      {0, 0, Record{.soltIndex = 1, .buildOverTime = now}, CanClaim},
      {0, 0, Record{.soltIndex = 1, .isClaim = true}, Unlocked},
  };
  // Entry 0 belongs to slot 1. Setting its rank here ties the limit in the table to the score that
  // rank needs.
  User::Activity::Current().BuildFactoryData->equipTanks[0].rank = rank;
  for (const Case& each : cases) {
    User::BattleStats stats = Profile().Stats();
    stats.Score = each.score;
    stats.Battles = each.battles;
    // The qualified name calls SetStats of User::Profile itself, past any override.
    Profile().User::Profile::SetStats(stats);
    // Clears the record of the case before, so that a case without one is judged by score and
    // battles alone.
    Profile().SetBuildFactory({});
    if (each.record) Profile().SetBuildFactory(HandlerResponses::BuildFactory{{*each.record}});
    EXPECT_EQ(StatusOf(1), each.status) << each.score << " " << each.battles;
  }
  Profile().SetBuildFactory({});
  EXPECT_EQ(StatusOf(0), Unlocked) << "It holds a tank";
  EXPECT_EQ(StatusOf(7), Unlocked);

  // A lack of rank is told as a score, and never as a number of battles.
  EXPECT_EQ(DescribeSlot(1).goal, score);
  EXPECT_EQ(DescribeSlot(1).text, "Rank Private and player level 3");
}

TEST_F(TroopSlotsTest, APlayerBuildsTheSecondSlotByTaps) {
  Enter({.battles = 1});
  TapSlot(1);
  ASSERT_TRUE(Stack().IsOnTop(Popup()));
  ui.Picture("slot_locked");
  ui.PressBack();
  ui.Settle();

  // Four battles are above the three that the slot asks for, and the score is enough for its rank.
  Become(4, 900);
  EXPECT_EQ(StatusOf(1), CanUnlock);
  ui.Picture("home_slot_to_build");
  TapSlot(2);
  ui.PressBack();
  ui.Settle();
  TapSlot(1);
  ui.Picture("slot_can_build");
  // The next order to build meets a Repeat, and the button is tapped twice as well. However often
  // the order is given, the slot must simply be Unlocking.
  server->Next("metagame.userHandler.buildActive", LocalServer::Mishap::Repeat);
  ui.Tap(Popup(), "_button");
  ui.Tap(Popup(), "_button");
  Wait(1);
  EXPECT_EQ(StatusOf(1), Unlocking);
  TapSlot(1);
  EXPECT_FALSE(ui.Visible(Popup(), "_fastButton"));
  // Two minutes leave the slot in building, and the three that follow finish it.
  PassTime(TimeSpan::FromMinutes(2));
  Wait(1);
  ui.Picture("slot_building");
  ui.PressBack();
  ui.Settle();
  ui.Picture("home_slot_building");

  // The popup comes by itself. Closing it claims the slot, too.
  PassTime(TimeSpan::FromMinutes(3));
  ASSERT_TRUE(PopupComes());
  ui.Settle();
  ui.Picture("slot_built");
  // Set before the popup is closed, since closing it sends the claim. The claim is repeated, yet
  // the two rewards must be shown and paid once.
  server->Next("metagame.userHandler.claimBuildReward", LocalServer::Mishap::Repeat);
  ui.PressBack();
  EXPECT_EQ(CollectRewards(*this).size(), 2);
  ExpectBothSidesAgree();
  EXPECT_EQ(StatusOf(1), Unlocked);
  Resync();
  EXPECT_EQ(StatusOf(1), Unlocked);
}

// Many kinds of shells share one tile, and the coins beside them stay coins.
TEST_F(TroopSlotsTest, LikeShellsAreShownAsOneReward) {
  Enter({.battles = 1});
  auto& reward = User::Activity::Current().BuildFactoryData->equipTanks[0].reward;
  // Removes the shells of the reward, so that only the three kinds added below decide how many
  // tiles there are. The coins stay.
  reward.ammos.clear();
  for (const char* name : {"Piercing", "Explosive", "Incendiary"})
    reward.ammos.push_back({Catalogue::Current().Find<AmmoData>(name), 20});
  Popup()->Setup(UnlockTankSlotPop::PopupType::CanUnlock, 1, true);
  Stack().AppendWindow(Popup());
  ui.Settle();
  ui.Picture("slot_shell_group");
  std::vector<std::string> titles;
  for (CommonRewardItem* item :
       ui.Part(Popup(), "_rewards").GetComponentsInChildren<CommonRewardItem>())
    titles.push_back(ui.TextOf(*item, "_titleText"));
  // Three kinds of shells, 20 of each, must give one title and not three. The order of the tiles
  // does not matter.
  EXPECT_THAT(titles, testing::UnorderedElementsAre("Coins", "Shells"));
}

// The server keeps the rules by itself, whatever a client asks for.
TEST_F(TroopSlotsTest, TheServerRefusesWhatTheRulesForbid) {
  Enter({.battles = 1});
  // Calls the handler directly, past the buttons that would not be offered. Only a task that ended
  // without an exception and returned true counts as accepted; the exception is asked for first,
  // so the result of a failed task is not read.
  const auto build = [this](int slot) {
    const auto task = App::GetMetagameHandlerClient().TankEquipSlotBuildActive("equipTanks", slot);
    EXPECT_TRUE(PlayUntil([&] { return task->IsFinished(); }));
    Settle();
    return !task->Exception() && task->Result();
  };
  // The last argument asks to finish the building before its time.
  const auto hurry = [this](int slot) {
    const auto task =
        App::GetMetagameHandlerClient().ClaimTankEquipSlotBuildReward("equipTanks", slot, true);
    EXPECT_TRUE(PlayUntil([&] { return task->IsFinished(); }));
    Settle();
    return !task->Exception() && task->Result();
  };
  EXPECT_FALSE(build(1)) << "Too low a rank";
  EXPECT_FALSE(hurry(2)) << "Not being built";
  Become(2, 5000);
  EXPECT_FALSE(build(1)) << "Too few battles";
  Become(30, 5000);
  // Rank and battles are now enough, so the order of the slots is the only thing left to refuse
  // it.
  EXPECT_FALSE(build(2)) << "The second slot comes first";
  EXPECT_TRUE(build(1));
  // The slot is being built now, so unlike slot 2 above it is refused for want of a price, and the
  // building goes on.
  EXPECT_FALSE(hurry(1)) << "It has no price";
  EXPECT_EQ(StatusOf(1), Unlocking);
  ExpectBothSidesAgree();
}

TEST_F(TroopSlotsTest, TheThirdSlotCanBeFinishedForGemsOnce) {
  Enter({.battles = 1});
  // The third slot can be built only after the second, so slot 1 is recorded as claimed. The gems
  // are set to a known sum for the check at the end.
  EditPlayer([](Json& record) {
    record.Set("hardCurrency", 100);
    record.Set("buildFactory",
               Json::Object{
                   {"equipTanks", Json::Array{Json::Object{{"soltIndex", 1}, {"isClaim", true}}}}});
  });
  Become(30, 5000);
  TapSlot(2);
  ui.Tap(Popup(), "_button");
  Wait(1);
  TapSlot(2);
  ui.Picture("slot_fast_build");
  server->Next("metagame.userHandler.claimBuildReward", LocalServer::Mishap::Repeat);
  ui.Tap(Popup(), "_fastButton");
  ui.Tap(Popup(), "_fastButton");
  CollectRewards(*this);
  EXPECT_EQ(StatusOf(2), Unlocked);
  // 60 gems are paid and 20 come back as a reward, which leaves 60. Paying twice would leave 0,
  // and a second reward 80.
  EXPECT_EQ(Profile().HardCurrency(), 100 - 60 + 20);
  ExpectBothSidesAgree();
}

// The popup waits for its turn while another page is open, and the slot can be claimed there.
TEST_F(TroopSlotsTest, ASlotThatHasBeenClaimedIsNotOfferedAgain) {
  Enter({.battles = 1});
  Stack().ShowScreen(Screens::TankTroop);
  ui.Settle();
  FinishBuilding();
  // The popup must be waiting in the schedule, or its absence at the end would prove nothing.
  ASSERT_TRUE(Stack().HasWindowSchedule());
  TapSlot(1);
  ui.Tap(Popup(), "_button");
  EXPECT_EQ(CollectRewards(*this).size(), 2);
  ui.PressBack();
  ui.Settle();
  // Gives the schedule time to bring up the popup, which it must not do for a slot claimed by
  // hand.
  Wait(2);
  EXPECT_FALSE(Stack().IsOnTop(Popup()));
  ExpectBothSidesAgree();
}

TEST_F(TroopSlotsTest, ABattleThatBeginsBeforeThePopupsTurnPutsItOff) {
  Enter({.battles = 1});
  Stack().ShowScreen(Screens::TankTroop);
  ui.Settle();
  FinishBuilding();
  ASSERT_TRUE(Stack().HasWindowSchedule());
  // Loads the menus anew while the popup is still waiting. It must not be lost on the way.
  App::GoToMenus();
  Settle();
  EXPECT_TRUE(PopupComes());
}

TEST_F(TroopSlotsTest, AFailedClaimPaysNothingAndIsOfferedAgain) {
  Enter({.battles = 1});
  FinishBuilding();
  Rest();
  server->Next("metagame.userHandler.claimBuildReward", LocalServer::Mishap::Refuse);
  // The popup may have come by itself or not yet. Either way it is open before the claim is
  // refused.
  if (!Stack().IsOnTop(Popup())) TapSlot(1);
  const int coins = Profile().SoftCurrency();
  ui.Tap(Popup(), "_button");
  Wait(1);
  Settle();
  EXPECT_EQ(StatusOf(1), CanClaim);
  EXPECT_EQ(Profile().SoftCurrency(), coins);
  // Nothing is closed or tapped here: the popup has to be on top again without help.
  ASSERT_TRUE(PlayUntil([&] { return Stack().IsOnTop(Popup()); }));
}

}  // namespace
