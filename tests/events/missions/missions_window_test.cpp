#include "events/missions/window/missions_window.h"

#include <gmock/gmock.h>

#include "app/catalogue.h"
#include "commerce/store/window/store_window.h"
#include "data/missions/new_mission_data.h"
#include "events/missions/missions_manager.h"
#include "events/missions/missions_set.h"
#include "events/missions/window/mission_in_home_item.h"
#include "events/missions/window/new_mission_item.h"
#include "events/missions/window/progress_bar_list_item.h"
#include "events/xmas/xmas_event_manager.h"
#include "events/xmas/xmas_event_window.h"
#include "garage/home/garage_home.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/modes/mode_select_window.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

using Tab = MissionsWindow::MissionToggleType;

constexpr char kMissionsRoute[] = "metagame.metagameHandler.getMissions";
constexpr char kReportRoute[] = "metagame.metagameHandler.updateNewMission";

struct MissionsWindowTest : ClaimsTest {
  static MissionsManager& Missions() { return App::MissionsManager(); }
  static Ref<MissionsWindow> Page() { return ui::Get<MissionsWindow>(); }

  void AwaitMissions() {
    ASSERT_TRUE(PlayUntil([] { return Missions().DailyMissions() && Missions().seniorMissions; }));
    Wait(0.3);
  }
  // By the button of the garage's home.
  void OpenPage() {
    ui.Tap(ui::Get<GarageLeftPanel>(), "_missionsButton");
    ASSERT_TRUE(Shows(Page()));
  }
  // Reports an event as the battle does, and waits for the server's answer.
  void Report(NewMissionType type, int value) {
    const size_t sent = server->Received(kReportRoute).size();
    Missions().UpDateNewMissionProgress(type, value);
    AwaitRequest(kReportRoute, sent + 1);
    Wait(0.2);
  }
  NewMissionItem* RowOf(NewMissionType type) { return Page()->GetMissionItem(type); }
};

TEST_F(MissionsWindowTest, WhatBattlesFinishIsCollectedOnThePageAndCountsForTheSteps) {
  Enter({.battles = 8});
  AwaitMissions();
  OpenPage();
  ui.Picture("missions_new_day");
  Page()->ShowRules();
  ui.Settle();
  ui.Picture("missions_rules");
  ui.Tap(Page(), "_ruleCloseBtn");
  ASSERT_TRUE(RowOf(NewMissionType::NEWBATTLE));
  EXPECT_EQ(RowOf(NewMissionType::NEWBATTLE)->Mission().progress, 0);

  for (int battle = 0; battle < 3; ++battle) Report(NewMissionType::NEWBATTLE, 0);
  for (int kill = 0; kill < 10; ++kill) Report(NewMissionType::NEWKILLTANK, 0);
  ui.PressBack();
  Resync();
  Wait(0.5);
  OpenPage();
  ui.Picture("missions_ready");
  EXPECT_THAT(CollectRewards(*this), testing::Contains("Coins x700"));
  Settle();
  EXPECT_TRUE(RowOf(NewMissionType::NEWBATTLE)->Mission().rewardCollected);

  const auto steps = Page()->Object().GetComponentsInChildren<MissionStepItem>();
  ASSERT_FALSE(steps.empty());
  ui.Tap(steps[0], "_collectButton");
  EXPECT_THAT(CollectRewards(*this), testing::ElementsAre("Coins x400"));
  ui.Picture("missions_collected");
  ui.Tap(Page(), "_tabs[1].button");
  ui.Settle();
  ui.Picture("missions_elite");
  ExpectBothSidesAgree();
}

TEST_F(MissionsWindowTest, FinishingAllOthersFinishesTheLastOne) {
  Enter({.battles = 8});
  AwaitMissions();
  std::vector<HandlerResponses::UpdateMissions> all;
  for (const auto& mission : Missions().normalMissions->missions) {
    if (mission.type == "newComplete") continue;
    for (int step = 0; step < mission.target; ++step) all.push_back({"normal", mission.missionId});
  }
  ASSERT_TRUE(Await(App::GetMetagameHandlerClient().UpdateNewMission(all))->Result());
  ASSERT_TRUE(PlayUntil([] {
    return std::ranges::all_of(Missions().normalMissions->missions,
                               [](const auto& one) { return one.progress >= one.target; });
  }));
  Wait(1);
  const size_t reports = server->Received(kReportRoute).size();
  Wait(5);
  EXPECT_EQ(server->Received(kReportRoute).size(), reports);

  OpenPage();
  EXPECT_FALSE(CollectRewards(*this).empty());
  EXPECT_TRUE(PlayUntil([this] { return ui.Visible(Page(), "_showRewardPanel"); }));
  ui.Picture("missions_all_done");
  ExpectBothSidesAgree();
}

TEST_F(MissionsWindowTest, NewMissionsComeAtMidnightAndNothingIsLost) {
  Enter({.battles = 8});
  AwaitMissions();
  for (int battle = 0; battle < 3; ++battle) Report(NewMissionType::NEWBATTLE, 0);
  Page()->SetEnterPaging(Tab::SeniorMission);  // Nothing is collected there.
  Stack().ShowScreen(Screens::MissionsScreen);
  ASSERT_TRUE(Shows(Page()));
  const DateTime day = Missions().normalMissions->lastUpdate;

  const size_t asked = server->Received(kMissionsRoute).size();
  PassTime(TimeSpan::FromDays(1));
  ASSERT_TRUE(PlayUntil([&] { return Missions().normalMissions->lastUpdate != day; }));
  Wait(30);
  EXPECT_LE(server->Received(kMissionsRoute).size(), asked + 6);
  EXPECT_EQ(Missions().normalMissions->lastUpdate, day.AddDays(1));

  ui.Tap(Page(), "_tabs[0].button");
  EXPECT_THAT(CollectRewards(*this), testing::Contains("Coins x300"));
  Resync();  // The new day pays in other calendars too.
  ExpectBothSidesAgree();
}

TEST_F(MissionsWindowTest, TheHomeRemindsOfTheNextMission) {
  Enter();
  AwaitMissions();
  ASSERT_TRUE(
      PlayUntil([this] { return ui.Visible(ui::Get<AssistantController>(), "_openButton"); }));
  Wait(1);
  ui.Picture("missions_home_card");
  ui.Tap(ui::Get<AssistantController>(), "_openButton");
  EXPECT_TRUE(Shows(Page()));
}

TEST_F(MissionsWindowTest, GoThereLeadsToThePlace) {
  Enter();
  AwaitMissions();
  const std::pair<const char*, std::function<bool()>> places[] = {
      {"DailyBattles", [] { return Stack().IsActiveScreen(Screens::SelectionMode); }},
      {"DailyFreeForAll", [] { return Stack().IsActiveScreen(Screens::SelectionMode); }},
      {"DailyChests", [] { return Stack().IsActiveScreen(Screens::GarageHome); }},
      {"DailyFreeGift", [] { return Stack().IsActiveScreen(Screens::Store); }},
      {"DailyUpgrade", [] { return !Stack().IsActiveScreen(Screens::GarageHome); }}};
  for (const auto& [name, isThere] : places) {
    SCOPED_TRACE(name);
    Page()->SetEnterPaging(Tab::LegionMission);
    Stack().ShowScreen(Screens::MissionsScreen);
    ASSERT_TRUE(Shows(Page()));
    (*std::ranges::find(App::NewMissions(), name, [](const auto& one) {
      return one->AssetName();
    }))->GoToScreen();
    ui.Settle();
    EXPECT_TRUE(isThere());
    Stack().ShowScreen(Screens::GarageHome);
    ui.Settle();
  }
}

TEST_F(MissionsWindowTest, TheChristmasCalendarOpensByItselfAndPaysEachDayOnce) {
  Enter({.battles = 8});
  const auto runs = [] { return App::Get<XmasEventManager>().IsValid(); };
  for (int day = 0; day < 28 && !(runs() && App::Get<XmasEventManager>().Data()->dayIndex == 0);
       ++day) {
    PassTime(TimeSpan::FromDays(1));
    Resync();
    Wait(0.5);
  }
  ASSERT_TRUE(runs());
  holdsPopups = false;
  ASSERT_TRUE(PlayUntil([this] {
    if (Stack().IsOnTop(ui::Get<XmasEventWindow>())) return true;
    if (Stack().Count() > 1 && Stack().CanDismiss() && !ui.WindowsMove()) Stack().Back();
    return false;
  }));
  ui.Settle();
  ui.Picture("xmas");
  Wait(3);
  ExpectBothSidesAgree();
}

}  // namespace
