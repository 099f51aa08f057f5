/*
 * Plays the missions page as a player would, against a test server whose requests can be counted,
 * answered by hand or made to go wrong. Most tests enter the game, wait for the lists, move
 * missions by reports, then tap through the page and check the rewards shown. Many end by
 * comparing the client's state with the server's. Time is moved on to test midnight, the week's
 * end and the Christmas calendar. Other tests cover clan progress, the ways to and from the page,
 * and reports sent too early or lost.
 */
#include "events/missions/window/missions_window.h"

#include <gmock/gmock.h>

#include "app/catalogue.h"
#include "app/clock.h"
#include "commerce/store/store.h"
#include "commerce/store/window/store_window.h"
#include "data/clans/player_clan_data.h"
#include "data/missions/clan_mission_data.h"
#include "data/missions/new_mission_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "events/missions/missions_manager.h"
#include "events/missions/missions_set.h"
#include "events/missions/missions_tips_popup.h"
#include "events/missions/window/mission_in_home_item.h"
#include "events/missions/window/new_mission_item.h"
#include "events/missions/window/progress_bar_list_item.h"
#include "events/passport/passport_manager.h"
#include "events/xmas/xmas_event_manager.h"
#include "events/xmas/xmas_event_window.h"
#include "garage/home/garage_home.h"
#include "garage/home/shortcuts.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/modes/mode_select_window.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "metagame/records/clans/clan_missions.h"
#include "metagame/records/events/military_merit.h"
#include "social/clans/clan_mission_items.h"
#include "social/clans/social_window.h"
#include "support/engine/hand.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

using Tab = MissionsWindow::MissionToggleType;

// Tests count the requests on these routes to prove that the client asks or reports as often as it
// should, and no more.
constexpr char kMissionsRoute[] = "metagame.metagameHandler.getMissions";
constexpr char kReportRoute[] = "metagame.metagameHandler.updateNewMission";

struct MissionsWindowTest : ClaimsTest {
  static MissionsManager& Missions() { return App::MissionsManager(); }
  static Ref<MissionsWindow> Page() { return ui::Get<MissionsWindow>(); }

  // The normal and the elite lists are awaited together, since tests read both through pointers
  // that are null until then.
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
    // The count is taken before the report, so that the wait is for this request and not satisfied
    // by an earlier one.
    const size_t sent = server->Received(kReportRoute).size();
    Missions().UpDateNewMissionProgress(type, value);
    AwaitRequest(kReportRoute, sent + 1);
    Wait(0.2);
  }
  // The row may be missing, in which case this is null; check it before use.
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

  // Three battles and ten kills finish their missions. Each report is awaited before the next, so
  // none of them overlap.
  for (int battle = 0; battle < 3; ++battle) Report(NewMissionType::NEWBATTLE, 0);
  for (int kill = 0; kill < 10; ++kill) Report(NewMissionType::NEWKILLTANK, 0);
  // The page is left and the state loaded again, so what it shows next comes from the server and
  // not from the client's own counting.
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
  EXPECT_THAT(WatchBadge(*this), testing::ElementsAre("400"));
  EXPECT_TRUE(steps[0]->Mission()->Collected());
  ui.Picture("missions_collected");
  // Tab 2 is the clan's and this player has none, so it shows its empty state. Tab 1 holds the
  // elite missions.
  ui.Tap(Page(), "_tabs[2].button");
  ui.Settle();
  ui.Picture("missions_no_clan");
  ui.Tap(Page(), "_tabs[1].button");
  ui.Settle();
  ui.Picture("missions_elite");
  ExpectBothSidesAgree();
}

TEST_F(MissionsWindowTest, FinishingAllOthersFinishesTheLastOne) {
  Enter({.battles = 8});
  AwaitMissions();
  std::vector<HandlerResponses::UpdateMissions> all;
  // One entry for each missing step: a mission with a target of 3 is listed three times. The
  // completion mission is left out, because it must finish as a result of the others.
  for (const auto& mission : Missions().normalMissions->missions) {
    if (mission.type == "newComplete") continue;
    for (int step = 0; step < mission.target; ++step) all.push_back({"normal", mission.missionId});
  }
  // Sent straight to the server's route, past the manager's own reporting. The wait below then
  // covers the completion mission too, as it is in the same list.
  ASSERT_TRUE(Await(App::GetMetagameHandlerClient().UpdateNewMission(all))->Result());
  ASSERT_TRUE(PlayUntil([] {
    return std::ranges::all_of(Missions().normalMissions->missions,
                               [](const auto& one) { return one.progress >= one.target; });
  }));
  Wait(1);
  // Once everything is finished the client must fall silent; a mission reported again and again
  // would raise this count within the five seconds.
  const size_t reports = server->Received(kReportRoute).size();
  Wait(5);
  EXPECT_EQ(server->Received(kReportRoute).size(), reports);

  OpenPage();
  EXPECT_TRUE(PlayUntil([this] { return ui.Visible(Page(), "_normalTopAnim"); }));
  ui.Picture("missions_all_finished");
  EXPECT_FALSE(CollectRewards(*this).empty());
  EXPECT_TRUE(PlayUntil([this] { return ui.Visible(Page(), "_showRewardPanel"); }));
  // The day's first three steps pay coins, a chest and gems.
  EXPECT_THAT(WatchBadge(*this), testing::ElementsAre("400"));
  // The chest lies between the coins and the gems, so it has to be opened before the second badge
  // can appear.
  EXPECT_FALSE(CollectRewards(*this).empty());
  EXPECT_THAT(WatchBadge(*this), testing::ElementsAre("5"));
  EXPECT_TRUE(std::ranges::none_of(Missions().DailyMissions()->CompletionSteps(),
                                   [](const auto& step) { return step->CanCollect(); }));
  ASSERT_TRUE(Shows(Page()));
  ui.Picture("missions_all_done");
  ExpectBothSidesAgree();
}

// Going back from a screen opened over the page restores the tab that was left. Going home by
// another way forgets it, so the page then opens on its first tab.
TEST_F(MissionsWindowTest, TheWayBackFromAMissionsPlaceLeadsToItsTab) {
  Enter({.battles = 8});
  AwaitMissions();
  OpenPage();
  ui.Tap(Page(), "_tabs[1].button");
  Wait(1);
  Stack().ShowScreen(Screens::SelectionMode);
  Wait(1);
  ui.PressBack();
  Wait(1);
  EXPECT_TRUE(ui.Visible(Page(), "_tabs[1].panel"));
  Stack().ShowScreen(Screens::SelectionMode);
  Wait(1);
  Stack().ShowScreen(Screens::GarageHome);
  Wait(1);
  OpenPage();
  EXPECT_TRUE(ui.Visible(Page(), "_tabs[0].panel")) << "He did not come back";
}

TEST_F(MissionsWindowTest, TheDaysLastEliteRewardDoesNotWaitForALongMission) {
  Enter({.battles = 8});
  AwaitMissions();
  const auto& list = Missions().seniorMissions->missions;
  // Without a mission that outlasts the day the test would prove nothing, so the list must hold
  // one.
  ASSERT_TRUE(std::ranges::any_of(list, [](const auto& one) { return !one.refresh; }));
  std::vector<HandlerResponses::UpdateMissions> today;
  for (const auto& mission : list) {
    // Missions without refresh stay unfinished on purpose; the completion mission must reach its
    // target without them.
    if (mission.type == "newComplete" || !mission.refresh) continue;
    for (int step = 0; step < mission.target; ++step)
      today.push_back({"senior", mission.missionId});
  }
  ASSERT_TRUE(Await(App::GetMetagameHandlerClient().UpdateNewMission(today))->Result());
  // Looked up again through the manager, not through the list taken before the report.
  const auto last = std::ranges::find(Missions().seniorMissions->missions, "newComplete",
                                      &HandlerResponses::NewMissionState::type);
  EXPECT_EQ(last->progress, last->target);
}

TEST_F(MissionsWindowTest, NewMissionsComeAtMidnightAndNothingIsLost) {
  Enter({.battles = 8});
  AwaitMissions();
  // These finish normal missions whose rewards are left uncollected until the day has changed.
  for (int battle = 0; battle < 3; ++battle) Report(NewMissionType::NEWBATTLE, 0);
  for (int kill = 0; kill < 10; ++kill) Report(NewMissionType::NEWKILLTANK, 0);
  Page()->SetEnterPaging(Tab::SeniorMission);  // Only the two tanks are paid there.
  Stack().ShowScreen(Screens::MissionsScreen);
  EXPECT_THAT(CollectRewards(*this), testing::ElementsAre("Gems x10"));
  ASSERT_TRUE(Shows(Page()));
  EXPECT_THAT(WatchBadge(*this), testing::ElementsAre("400"));  // The day's first step.
  // A copy and not a reference, as it is compared with the lists that replace these.
  const DateTime day = Missions().normalMissions->lastUpdate;

  const size_t asked = server->Received(kMissionsRoute).size();
  PassTime(TimeSpan::FromDays(1));
  ASSERT_TRUE(PlayUntil([&] { return Missions().normalMissions->lastUpdate != day; }));
  Wait(30);
  // The change of day may cost a few requests, but not a steady stream: at most 6 in the time that
  // passes here.
  EXPECT_LE(server->Received(kMissionsRoute).size(), asked + 6);
  EXPECT_EQ(Missions().normalMissions->lastUpdate, day.AddDays(1));

  ui.Tap(Page(), "_tabs[0].button");
  // Yesterday's finished missions were never collected, and their 700 coins must still be paid
  // after midnight.
  EXPECT_THAT(CollectRewards(*this), testing::Contains("Coins x700"));
  Wait(1);
  // Those of the new day begin anew.
  EXPECT_EQ(RowOf(NewMissionType::NEWBATTLE)->Mission().progress, 0);
  // The elite reward was collected before midnight, so nothing is carried into the new day's count
  // and the steps start at 0.
  EXPECT_EQ(Missions().DailyMissions()->CompletionSteps()[0]->CurrentAttribute, 0);
  Resync();  // The new day pays in other calendars too.
  ExpectBothSidesAgree();
}

// Whoever owns two tanks has finished the elite mission that asks for them. It waits until it is
// collected.
TEST_F(MissionsWindowTest, AFinishedMissionThatIsKeptCountsFromTheNewDaysStart) {
  Enter({.battles = 8});
  AwaitMissions();
  // Nothing is collected before the day changes, so the finished elite mission is carried over and
  // the new day's count starts at 1.
  const DateTime day = Missions().normalMissions->lastUpdate;
  PassTime(TimeSpan::FromDays(1));
  ASSERT_TRUE(PlayUntil([&] { return Missions().normalMissions->lastUpdate != day; }));
  EXPECT_EQ(Missions().DailyMissions()->CompletionSteps()[0]->CurrentAttribute, 1);
}

// The server hands out the first one by itself.
TEST_F(MissionsWindowTest, TheMainMissionIsCollectedAndTheNextOneFollows) {
  Enter({.battles = 8});
  AwaitMissions();
  ASSERT_TRUE(PlayUntil([] { return Missions().MainMission() != nullptr; }));
  // Kept by value, because the main mission is replaced once it is collected.
  const UniqueId first = Missions().MainMission()->missionId;
  OpenPage();
  ui.Picture("missions_main");
  // One tap low on the screen and one higher up; either must close the reward view within two
  // frames.
  for (const float y : {700, 540}) {  // Wherever he taps.
    ui.Tap(Page(), "_mainMissionItem/_rewardButton");
    EXPECT_TRUE(ui.Visible(Page(), "_mainMissionItem/_rewardView"));
    Hand(world).Tap(Vector2(640, y));
    Frames(2);
    EXPECT_FALSE(ui.Visible(Page(), "_mainMissionItem/_rewardView"));
  }
  // The second tap comes before the answer to the first. The mission must still be paid once, with
  // a single badge of 200.
  ui.Tap(Page(), "_mainMissionItem/_collectButton");
  ui.Tap(Page(), "_mainMissionItem/_collectButton");
  ASSERT_TRUE(PlayUntil([&] { return Missions().MainMission()->missionId != first; }));
  Wait(0.5);
  ui.Picture("missions_main_collected");
  EXPECT_THAT(WatchBadge(*this), testing::ElementsAre("200"));
  ui.Tap(Page(), "_mainMissionItem/_jumpButton");
  ui.Settle();
  EXPECT_FALSE(Stack().IsActiveScreen(Screens::MissionsScreen));
  // It asks for an upgrade, and counts one that needs no time.
  App::Store().Buy(Profile().EquippedTank()->GetBuyablePartUpgrade(TankPartName::Muzzle));
  // The flag is awaited before the collect button is tapped, so for the main mission it cannot be
  // read as "already paid".
  EXPECT_TRUE(PlayUntil([] { return Missions().MainMission()->rewardCollected; }));

  // He is gone before the answer comes.
  Stack().ShowScreen(Screens::GarageHome);
  ui.Settle();
  OpenPage();
  // Back is pressed right after the tap, so the answer finds the page closed. The badge must still
  // appear, and the player must end at home.
  ui.Tap(Page(), "_mainMissionItem/_collectButton");
  ui.PressBack();
  EXPECT_THAT(WatchBadge(*this), testing::ElementsAre("400"));
  EXPECT_TRUE(PlayUntil([] { return Stack().IsActiveScreen(Screens::GarageHome); }));
  ExpectBothSidesAgree();
}

TEST_F(MissionsWindowTest, WhoeverHasNoClanToAskForHelpIsShownTheWayToOne) {
  Enter({.battles = 8});
  // Asking for help needs a clan. Without one a tip opens instead, and its button leads to the
  // social screen.
  Utils::GoToRequestExpedite();
  ui.Settle();
  const auto tip = ui::Get<MissionsTipsPopup>();
  ASSERT_TRUE(Shows(tip));
  ui.Picture("missions_help_tip");
  ui.Tap(tip, "_joinLegionButton");
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::Social));
}

TEST_F(MissionsWindowTest, AMissionMovesTheBattlePass) {
  Enter();
  AwaitMissions();
  ASSERT_TRUE(PlayUntil([] { return PassportManager::RunningPass(0) != nullptr; }));
  // The pass's score is read before collecting, so the check at the end is on the exact gain.
  const int before = PassportManager::RunningPass(0)->totalScores;
  int points = 0;
  // Only missions that are finished now will pay, so their pass points are added up from the
  // definitions. The sum must be above 0 or the test would show nothing.
  for (const auto& mission : Missions().normalMissions->missions)
    if (mission.progress >= mission.target)
      points += App::NewMissions().Get(mission.missionId)->Rewards().passScore;
  ASSERT_GT(points, 0);
  OpenPage();
  EXPECT_FALSE(CollectRewards(*this).empty());
  Wait(1);
  EXPECT_EQ(PassportManager::RunningPass(0)->totalScores, before + points);
}

// The rows of a clan of four, one of whom still helps another clan.
TEST_F(MissionsWindowTest, TheClansTabShowsItsMissionAndItsMembers) {
  Enter({.battles = 8});
  AwaitMissions();
  const UniqueId clanId = UniqueId::Generate(), other = UniqueId::Generate();
  const auto clans = std::make_shared<PlayerClanData>();
  clans->Clan = std::make_shared<PlayerClan>();
  PlayerClan& clan = *clans->Clan;
  clan.publicId = clanId;
  clan.name = "Iron Wolves";
  clan.ownerPublicID = UniqueId::Generate();
  clan.ownerName = "Grimward";
  // The owner is kept apart from the list, so three members make a clan of four.
  clan.members.resize(3);
  clan.members[0].publicId = Profile().PublicId();
  clan.members[0].name = "Player";
  clan.members[0].level = 1;
  clan.members[2].publicId = UniqueId::Generate();
  clan.members[2].name = "Halvard";
  clan.members[2].level = 1;
  clan.members[2].vipinfo = {.isVip = true, .vipLevel = 7};
  clan.members[1].publicId = UniqueId::Generate();
  clan.members[1].name = "Larkspur";
  clan.members[1].level = 2;
  // This member still counts for another clan as of now, and has no entry among the contributions
  // answered below.
  clan.members[1].clanIdContributingTo = other;
  clan.members[1].lastClanMissionContributionDate = App::ServerTime();
  Profile().SetPlayerClan(clans);
  Profile().SetClanId(clanId);
  server->Answer(
      "metagame.metagameHandler.getClanMissionContributions",
      Json::Object{{"contributions", Json::Object{{clan.ownerPublicID.ToString(), 310},
                                                  {Profile().PublicId().ToString(), 45},
                                                  {clan.members[2].publicId.ToString(), 30}}}});
  // One fixed date for all the answers below, so that they describe the same week and only
  // progress and claim state change.
  const DateTime assigned = App::ServerTime();
  const auto weekly = [&](int progress, bool canClaim, bool claimed) {
    return Json::Object{{"mission", Json::Object{{"missionId", App::ClanMissions()[0]->UniqueId()},
                                                 {"progress", progress}}},
                        {"canClaim", canClaim},
                        {"claimed", claimed},
                        {"lastUpdate", WriteJson(assigned)}};
  };
  // A real answer serves as the base and only its clan part is replaced, so the other lists stay
  // as the server would send them.
  auto answer = WriteJson(*Await(App::GetMetagameHandlerClient().AskForNewMissions(0))->Result());
  // Sets the server's next state of the week, makes the client fetch it and waits until the
  // manager holds that progress. The fatal assertion leaves only this lambda, not the test.
  const auto send = [&](int progress, bool canClaim) {
    answer.Set("clanMission", weekly(progress, canClaim, false));
    server->Answer(kMissionsRoute, answer);
    Missions().UpgateDoneMission();
    ASSERT_TRUE(PlayUntil([&] {
      const auto* shown = Missions().ClanMission();
      return shown && shown->mission && shown->mission->AccumulatedProgress == progress;
    }));
    Wait(0.3);
  };
  send(355, false);
  OpenPage();
  ui.Tap(Page(), "_tabs[2].button");
  Wait(1);
  ui.Picture("missions_clan");
  ui.Tap(Page(), "_clanMissionItem/InfoButton");
  ui.Settle();
  ui.Picture("missions_clan_levels");

  // The mates fight on while the player looks at the page.
  send(400, false);
  Wait(1);
  // The current level runs from 340 to 520, so 400 is shown as 60 of 180.
  EXPECT_EQ(ui.TextOf(Page(), "_clanMissionItem/_progressBar/_label"), "60 / 180");
  // The two states follow quickly and cross the end of the level at 520. The bar must catch up:
  // 620 is 100 into the next level, which is 220 long.
  send(530, false);
  send(620, false);
  Wait(3);
  EXPECT_EQ(ui.TextOf(Page(), "_clanMissionItem/_progressBar/_label"), "100 / 220");

  // All levels are done, but the week's battles are not over.
  send(10'000, false);
  ui.Picture("missions_clan_complete");
  EXPECT_TRUE(ui.Visible(Page(), "_clanMissionItem/_collectButton"));
  // The button is shown but cannot be pressed, since progress alone does not allow a claim; the
  // server's canClaim does.
  EXPECT_FALSE(ui.Get<Button>(Page(), "_clanMissionItem/_collectButton").Interactable());

  // The claim is now open, with progress at exactly 520, the end of a level.
  send(520, true);
  server->Answer("metagame.metagameHandler.claimClanMissionReward", weekly(520, false, true));
  // Gems and reward are read before collecting, because the claim changes both the purse and the
  // mission's state.
  const int gems = Profile().HardCurrency();
  const int reward = Missions().ClanMission()->mission->GetReward();
  auto& card = ui.Get<ClanMissionListItem>(Page(), "_clanMissionItem");
  // Collected twice in a row, as by a double tap. The gems must rise by one reward only.
  card.CollectReward();
  card.CollectReward();
  ASSERT_TRUE(PlayUntil([this] { return ui.Visible(Page(), "_clanMissionItem/_animator"); }));
  Wait(0.5);
  ui.Picture("missions_clan_collected");
  EXPECT_THAT(WatchBadge(*this), testing::ElementsAre(std::to_string(reward)));
  EXPECT_EQ(Profile().HardCurrency() - gems, reward);

  // A server that goes on sending the old week is not asked without end.
  const size_t asked = server->Received(kMissionsRoute).size();
  PassTime(TimeSpan::FromDays(7));
  Wait(30);
  // The prepared answer keeps its old date though seven days have passed, so the client can never
  // get a new week. It must limit its requests all the same.
  EXPECT_LE(server->Received(kMissionsRoute).size(), asked + 8);
}

TEST_F(MissionsWindowTest, AMemberOfAClanHasJoinedOneAlready) {
  Enter();
  AwaitMissions();
  ASSERT_TRUE(PlayUntil([this] { return Profile().HasClan(); }));
  // The mission is put into the client's list by hand. The player joined his clan before it came,
  // so no joining event will follow, and the client has to notice the membership itself.
  Missions().seniorMissions->missions.push_back(
      {.type = "NEWADDCLAN", .target = 1, .missionId = UniqueId::Generate(), .category = "senior"});
  const size_t sent = server->Received(kReportRoute).size();
  // Leaving the home and coming back is what makes the client look at its missions again and send
  // the report.
  Stack().ShowScreen(Screens::SelectionMode);
  ui.Settle();
  ui.PressBack();
  AwaitRequest(kReportRoute, sent + 1);
}

TEST_F(MissionsWindowTest, TheHomeRemindsOfTheNextMission) {
  Enter();
  AwaitMissions();
  // The reminder has to show up by itself; nothing is tapped before it is visible.
  ASSERT_TRUE(
      PlayUntil([this] { return ui.Visible(ui::Get<AssistantController>(), "_openMainButton"); }));
  Wait(1);
  ui.Picture("missions_home_card");
  ui.Tap(ui::Get<AssistantController>(), "_openMainButton");
  EXPECT_TRUE(Shows(Page()));
}

TEST_F(MissionsWindowTest, GoThereLeadsToThePlace) {
  Enter();
  AwaitMissions();
  // Asset names of missions with a check of where each one leads. The upgrade may lead to more
  // than one place, so it is only asked to leave the home.
  const std::pair<const char*, std::function<bool()>> places[] = {
      {"DailyBattles", [] { return Stack().IsActiveScreen(Screens::SelectionMode); }},
      {"DailyFreeForAll", [] { return Stack().IsActiveScreen(Screens::SelectionMode); }},
      {"DailyChests", [] { return Stack().IsActiveScreen(Screens::GarageHome); }},
      {"DailyFreeGift", [] { return Stack().IsActiveScreen(Screens::Store); }},
      {"DailyUpgrade", [] { return !Stack().IsActiveScreen(Screens::GarageHome); }}};
  // Each name must exist in the catalogue, because the search result is used directly. Every round
  // starts on the page and ends at home, so one destination cannot pass for the next.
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
  // Moves day by day, at most 28 times, until the calendar runs and stands on its first day. The
  // data is read only after IsValid, as the order of the condition ensures.
  for (int day = 0; day < 28 && !(runs() && App::Get<XmasEventManager>().Data()->dayIndex == 0);
       ++day) {
    PassTime(TimeSpan::FromDays(1));
    Resync();
    Wait(0.5);
  }
  ASSERT_TRUE(runs());
  // The player goes into a battle before he has seen today's gift.
  ASSERT_TRUE(App::Get<XmasEventManager>().HasReward());
  // The manager is torn down as on the way into a battle, and the unseen gift must still be there
  // afterwards.
  App::Get<XmasEventManager>().Destroy();
  Wait(1);
  EXPECT_TRUE(App::Get<XmasEventManager>().HasReward());
  // From here popups may open by themselves, which the calendar needs to do.
  holdsPopups = false;
  // The condition also acts: it closes whatever lies on top until the calendar is there. It goes
  // back only when the window may be dismissed and nothing is moving, so that no press hits a
  // window in transition.
  ASSERT_TRUE(PlayUntil([this] {
    if (Stack().IsOnTop(ui::Get<XmasEventWindow>())) return true;
    if (Stack().Count() > 1 && Stack().CanDismiss() && !ui.WindowsMove()) Stack().Back();
    return false;
  }));
  ui.Settle();
  ui.Picture("xmas");
  Wait(3);
  ui.Picture("xmas_stamped");
  ExpectBothSidesAgree();

  // The second day has a crate. It is paid before the player opens it.
  while (Stack().Count() > 1) {
    if (Stack().CanDismiss()) Stack().Back();
    Wait(1);
  }
  PassTime(TimeSpan::FromDays(1));
  const Ref crates = Windows::ClaimXmasRewardsPopup.Get();
  ASSERT_TRUE(PlayUntil([&] {
    if (Stack().IsOnTop(crates)) return true;
    // The calendar itself is left alone here, as is the lone base screen; only other windows are
    // closed while waiting for the crate.
    const bool isOther = !Stack().IsOnTop(ui::Get<XmasEventWindow>()) && Stack().Count() > 1;
    if (isOther && Stack().CanDismiss() && !ui.WindowsMove()) Stack().Back();
    return false;
  }));
  // Compared before the crate is opened, which shows that the reward was already booked on both
  // sides.
  ExpectBothSidesAgree();
  Wait(1);
  ui.Picture("xmas_crate");
  // Back must not close this window, or the crate could be left unopened.
  ui.PressBack();
  ASSERT_TRUE(Shows(crates)) << "The crate is opened first";
  ui.Tap(crates, "_openButton");
  // A second tap at once must neither open the crate twice nor leave the reveal running, which is
  // checked after the rewards.
  ui.Tap(crates, "_openButton");
  EXPECT_FALSE(CollectRewards(*this).empty());
  EXPECT_FALSE(ui::Find<ObtainItemPopupView>()->IsRevealing());
  ExpectBothSidesAgree();
}

TEST_F(MissionsWindowTest, WhatIsDoneBeforeTheListsHaveComeCountsOnce) {
  // Prepares the server without the usual entry, so that the test can act in the gap between the
  // menus opening and the lists arriving.
  Prepare({.battles = 8});
  App::GetInstance();
  ASSERT_TRUE(PlayUntil(
      [] { return App::State() == App::AppState::Menus && Missions().DailyMissionEnabled(); }));
  // Confirms that the event really comes too early; with the lists present this would be an
  // ordinary report.
  ASSERT_TRUE(Missions().AllNewMission().empty());
  Missions().UpDateNewMissionProgress(NewMissionType::NEWBATTLE, 0);
  Settle();
  AwaitMissions();
  const auto progress = [] {
    // Held in a local so that the iterator found in it stays valid until the progress is read.
    const auto all = Missions().AllNewMission();
    return std::ranges::find(
               all, NewMissionType::NEWBATTLE,
               [](const auto& mission) {
                 return Catalogue::Current().newMissions.Get(mission.missionId)->MissionType();
               })
        ->progress;
  };
  EXPECT_TRUE(PlayUntil([&] { return progress() == 1; }));
  // The client's own count might hide a second one on the server, so the state is loaded again and
  // must still be 1.
  Resync();
  Wait(1);
  EXPECT_EQ(progress(), 1);
}

TEST_F(MissionsWindowTest, AReportThatWentAstrayIsCountedOnce) {
  Enter({.battles = 8});
  AwaitMissions();
  const auto progress = [] {
    const auto all = Missions().AllNewMission();
    const auto battles = std::ranges::find_if(all, [](const auto& mission) {
      const auto definition = Catalogue::Current().newMissions.Get(mission.missionId);
      return definition->MissionType() == NewMissionType::NEWBATTLE;
    });
    return battles->progress;
  };
  int reported = progress();
  for (const Mishap mishap : {Mishap::Lose, Mishap::Drop, Mishap::Refuse}) {
    SCOPED_TRACE(EnumName(mishap));
    // Spoils the next report only, so a later attempt gets through. Whatever happened to the
    // first, the event must be counted once.
    server->Next(kReportRoute, mishap);
    Missions().UpDateNewMissionProgress(NewMissionType::NEWBATTLE, 0);
    ++reported;
    EXPECT_TRUE(PlayUntil([&] { return progress() == reported; }));
    Wait(1);
    // Loading the state again shows the server's count. A report that was repeated though it had
    // been counted would now stand one too high.
    Resync();
    Wait(1);
    EXPECT_EQ(progress(), reported);
  }
}

}  // namespace
