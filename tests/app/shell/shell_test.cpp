/*
 * Tests the app-wide services behind the menus: the quality rating, the choice of a server region,
 * the record of a running battle, item counts and analytics, and the novice gift. The tests set
 * device values, stored settings or server answers first, let the app run, and then read the
 * result through App or the settings. Several of them call the same function repeatedly on
 * purpose, because what it remembers from the call before is part of what is checked.
 */
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/scenes.h"
#include "app/shared/item_counts.h"
#include "app/shared/small_reports.h"
#include "app/shell/battle_reconnect_manager.h"
#include "app/shell/quality.h"
#include "app/shell/server_region.h"
#include "battle/hosting/region_ping.h"
#include "core/analytics/services/recorder.h"
#include "core/behaviours/render_switches.h"
#include "data/customs/tank_customs_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/device/device.h"
#include "engine/device/graphics_device.h"
#include "engine/storage/settings.h"
#include "events/event_state.h"
#include "match/hud/game_hud.h"
#include "match/start_battle_controller.h"
#include "metagame/records/events/timed_events.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/consumable_inventory.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/game_test.h"

namespace {

using QualityTest = AppTest;

TEST_F(QualityTest, RatesTheDevice) {
  using enum Quality::DevicePerformanceLevel;
  // Neighbouring rows show which value holds a device back. With 3072 of graphics memory and 8000
  // of main memory it is VeryHigh, while 2999 of the one or 7900 of the other makes it High. Four
  // processors, or 1023 of graphics memory, give Low however good the rest is.
  const struct {
    int vendor, processors, graphics, memory;
    Quality::DevicePerformanceLevel tier;
  } cases[] = {{GraphicsDevice::kIntel, 8, 4096, 8192, Low},
               {0, 4, 4096, 8192, Low},
               {0, 8, 1023, 16000, Low},
               {0, 8, 4096, 3999, Low},
               {0, 8, 1500, 12000, Mid},
               {0, 8, 2048, 5999, Mid},
               {0, 8, 2999, 8000, High},
               {0, 8, 3072, 7900, High},
               {0, 8, 3072, 8000, VeryHigh}};
  for (const auto& [vendor, processors, graphics, memory, tier] : cases) {
    // All four inputs are written for every row, so none is left over from the row before.
    Service<GraphicsDevice>().vendorId = vendor;
    Service<Device>().processorCount = processors;
    Service<Device>().memoryMegabytes = memory;
    Service<Settings>().SetInt(Quality::GraphicsMemoryKey, graphics);
    EXPECT_EQ(Quality::GetDevicePerformanceLevel(), tier) << graphics << " " << memory;
  }
}

TEST_F(QualityTest, TheFirstStartRatesADeviceWhoseGraphicsMemoryIsUnknown) {
  using enum Quality::DevicePerformanceLevel;
  Device& device = Service<Device>();
  // No graphics memory is stored in this test, so main memory moves the tier: one step from 3999
  // to 4000 lifts it from Low to Mid.
  for (const auto& [memory, tier] : {std::pair(3999, Low), {4000, Mid}, {16000, High}}) {
    device.memoryMegabytes = memory;
    EXPECT_EQ(Quality::GetDevicePerformanceLevel(), tier) << memory;
  }
  // Memory is still 16000 from the last round, which rated High, so the fall to level 0 comes from
  // the processors.
  device.processorCount = 4;
  EXPECT_EQ(App::Quality().CurrentLevelNumber(), 0);
}

TEST_F(QualityTest, AStoredChoiceWinsAndIsKeptWithinTheList) {
  Service<Settings>().SetInt(Quality::GraphicsMemoryKey, 512);
  // By the table above, 512 of graphics memory would rate Low, but the stored 9 takes precedence
  // and is cut down to 3, the highest level.
  Service<Settings>().SetInt(Quality::QualityOptionsStr, 9);
  EXPECT_EQ(App::Quality().CurrentLevelNumber(), 3);
  EXPECT_EQ(Service<QualityLevel>().CurrentLevelNumber(), 3);
}

// A host's name is its round trip in milliseconds.
struct PingerByName final : Pinger {
  struct Echo final : Ping {
    std::optional<int> Poll() override { return time; }
    int time = 0;
  };
  // The host "120" answers 120 at the first poll, and "-1" gives -1, which stands for a region
  // without a usable time. A host whose name is not a number would make stoi throw.
  std::unique_ptr<Ping> Send(const std::string& address) override {
    auto echo = std::make_unique<Echo>();
    echo->time = std::stoi(address);
    return echo;
  }
};

using ServerRegionTest = AppTest;

TEST_F(ServerRegionTest, ChoosesByTheTimesAndByThePlayersPicks) {
  constexpr char kRoute[] = "metagame.metagameHandler.getRoomAvailableRegions";
  world.Provide<Pinger>(std::make_shared<PingerByName>());
  // The line breaks before the answer, and then before the pings. Each next connect tries again.
  server->Next(kRoute, Mishap::Drop);
  // The first request is dropped, so this answer goes to the second one. That is why the test
  // waits for two requests before it changes the answer.
  server->Answer(kRoute, Json::Object{{"local", Json::Array{"-1"}}});
  SignIn();
  ASSERT_TRUE(PlayUntil([&] { return server->Received(kRoute).size() == 2; }));
  RunFor(0.5);
  server->Answer(kRoute, Json::Object{{"local", Json::Array{"10"}}});
  Resync();
  ASSERT_TRUE(PlayUntil([] { return App::ServerRegion() != nullptr; }));
  EXPECT_EQ(App::ServerRegion()->Region, "local");

  // The stored pick is "us" in all rows. With no picks counted, 120 against 100 still gives
  // europe, while 120 against 80 gives us. At 50 against 80 the count decides: one pick leaves
  // europe, two give us. If both times are -1 the stored region stands, but -1 for us alone
  // overrules even two picks.
  Service<Settings>().SetString(App::kUserSelectedRegion, "us");
  const struct {
    const char *europe, *us;
    int picks;
    const char* chosen;
    bool selector;
  } cases[] = {{"120", "100", 0, "europe", true}, {"120", "80", 0, "us", true},
               {"50", "80", 1, "europe", false},  {"50", "80", 2, "us", false},
               {"-1", "-1", 0, "us", false},      {"50", "-1", 2, "europe", false}};
  for (const auto& [europe, us, picks, chosen, selector] : cases) {
    server->Answer(kRoute, Json::Object{{"europe", Json::Array{europe}}, {"us", Json::Array{us}}});
    Service<Settings>().SetInt(App::kUserSelectedRegionTimes, picks);
    // Measuring runs as a routine over several frames. Checks made before its end would see the
    // region of the row before.
    const RoutineHandle measuring = App::GetInstance().Start(App::CalculateBestServerLocation());
    ASSERT_TRUE(PlayUntil([&] { return !measuring.IsRunning(); }));
    EXPECT_EQ(App::ServerRegion()->Region, chosen) << europe << " " << us;
    EXPECT_EQ(App::CanShowRegionSelector(), selector) << europe << " " << us;
  }

  // Clearing the list makes the last check speak of this resync alone: europe, chosen in the last
  // row, is passed on without asking for the regions again.
  server->ForgetReceived();
  Resync();
  EXPECT_EQ(App::GetMetagameHandlerClient().ChosenRegion, "europe");
  EXPECT_TRUE(server->Received(kRoute).empty());
}

using LastBattleTest = AppWithRoomsTest;

TEST_F(LastBattleTest, IsAnnouncedOnceWhileItMayRunAndForgottenOnWithdrawing) {
  SignIn();
  auto& record = App::Get<BattleReconnectManager>();
  EXPECT_FALSE(record.ThereIsOnGoingBattle());
  App::Get<StartBattleController>().FindMatch(Catalogue::Current().norMalFreeAll);
  // The cast gives null while another kind of HUD is up, so the same lambda tells whether the
  // battle has begun and later gives access to its HUD.
  const auto hud = [] { return dynamic_cast<GameHud*>(&Hud()); };
  ASSERT_TRUE(PlayWithRooms([&] { return hud() && !App::ChangingScene(); }));
  EXPECT_TRUE(record.ThereIsOnGoingBattle());

  Settings& settings = Service<Settings>();
  // Copied while the battle is still on record, because giving up makes the manager forget it.
  const std::string host = settings.GetString(record.GetLastBattleHostKey());
  const int port = settings.GetInt(record.GetLastBattlePortKey());
  const std::string start = settings.GetString(record.GetLastBattleTimestampKey());
  // With the key gone, a value found after the battle must have been written on the way back. The
  // default of -1 tells a missing key from a count of 0.
  settings.DeleteKey("Ammo");
  hud()->GiveUp();
  ASSERT_TRUE(PlayWithRooms([] { return App::State() == App::AppState::Menus; }));
  Settle();
  EXPECT_FALSE(record.ThereIsOnGoingBattle());
  EXPECT_EQ(settings.GetInt("Ammo", -1), App::GetItemAmount(InventoryTab::Ammo));

  // The record is put back, as if the game had been closed in the battle.
  settings.SetString(record.GetLastBattleHostKey(), host);
  settings.SetInt(record.GetLastBattlePortKey(), port);
  settings.SetString(record.GetLastBattleTimestampKey(), start);
  std::vector<std::string> told;
  // Collecting the addresses in a list, rather than setting a flag, lets a second announcement
  // fail the comparison below.
  record.BattleReconnectEvent.Bind(&record, [&](const std::string& at) { told.push_back(at); });
  App::MenusLoaded().Raise(App::MenusScreen::Garage);
  Frames(3);
  EXPECT_EQ(told, std::vector{fmt::format("{}:{}", host, port)});
  // The start time put back above is that of the battle, so once the full duration has passed from
  // now, the record must have run out.
  PassTime(TimeSpan::FromSeconds(settings.GetInt(record.GetLastBattleSecsDurationKey())));
  EXPECT_FALSE(record.ThereIsOnGoingBattle());
}

using SharedCountsTest = GarageTest;

TEST_F(SharedCountsTest, CountsItemsRoundsAndReports) {
  const Catalogue& catalogue = Catalogue::Current();
  const UniqueId decal = (*catalogue.tankDecals.begin())->UniqueId();
  // The same decal goes in twice under different ids, and the expected count is 3, so copies count
  // as items of their own.
  for (const UniqueId item : {decal, decal, (*catalogue.tankPatterns.begin())->UniqueId()})
    Profile().ConsumableInventory().Add({.id = UniqueId::Generate(), .itemId = item});
  App::SetItemInventorySettings(InventoryTab::Ammo, true);
  EXPECT_EQ(Service<Settings>().GetInt("Customizations"), 3);
  EXPECT_EQ(Service<Settings>().GetInt("Energies", -1), 0);

  const UniqueId a = UniqueId::Generate(), b = UniqueId::Generate(), c = UniqueId::Generate();
  // Each frontId names the event before it: c follows b, which follows a. Counting from zero, c is
  // in round 2.
  std::vector<HandlerResponses::Metagame::OfferData> chain{
      {.eventId = a},
      {.eventId = b, .winAndKill = {.frontId = a}},
      {.eventId = c, .winAndKill = {.frontId = b}}};
  // The second pass makes c the front of a, which closes the chain into a ring. The walk back from
  // c must still end, and with the same 2.
  for (const UniqueId beforeFirst : {UniqueId(), c}) {
    chain[0].winAndKill.frontId = beforeFirst;
    App::UserProfileData().SetOfferDatas(chain);
    EXPECT_EQ(App::GetRound(c), 2);
  }

  // A day's name gives true once and false when repeated. The senior missions keep a memory of
  // their own, so "monday" is new to them.
  EXPECT_TRUE(App::AnalyNormalNewMissions("monday"));
  EXPECT_FALSE(App::AnalyNormalNewMissions("monday"));
  EXPECT_TRUE(App::AnalySeniorNewMissions("monday"));
  EXPECT_TRUE(App::AnalyNormalNewMissions("tuesday"));
}

TEST_F(SharedCountsTest, TheKillTaskReportsEachStepOnce) {
  namespace Records = HandlerResponses::Metagame;
  using testing::ElementsAre;
  const UniqueId a = UniqueId::Generate(), b = UniqueId::Generate(), c = UniqueId::Generate();
  App::UserProfileData().SetOfferDatas(std::vector<Records::OfferData>{
      {.eventId = b, .winAndKill = {.frontId = a}},
      {.eventId = c,
       .winAndKill = {.frontId = b,
                      .conditions = {{.id = 0, .totalWins = 2}, {.id = 1, .totalWins = 5}}}}});
  Analytics::Recorder& recorder = Analytics::Recorder::Install();
  // Each new event is given as its name up to the first underscore, and its step.
  const auto report = [&](int wins, std::vector<int> collected, bool isClaim = false) {
    const DateTime now = App::ServerTime();
    // The win count stored at the event's start is set `wins` below the present one, so report(5,
    // ...) looks like five wins since then and meets both conditions, 2 and 5.
    App::SetEventContent(std::make_shared<Records::EventContent>(std::vector{Records::EventData{
        .eid = c, .info = {now, now.AddDays(1), Profile().Stats().Wins - wins, 0, collected}}}));
    // Cleared after the content is set, so that the list holds what KillTaskAnalytics itself
    // records.
    recorder.Clear();
    App::KillTaskAnalytics(isClaim);
    std::vector<std::string> sent;
    for (const auto& entry : recorder.Entries()) {
      const std::string line = entry.ToString(), key = "_rewards_type\":";
      // The one character after the key is the step. An entry without the key is kept under its
      // full name if it went to attribution, and is otherwise passed over.
      if (const size_t at = line.find(key); at != line.npos)
        sent.push_back(entry.event.substr(0, entry.event.find('_')) + line[at + key.size()]);
      else if (entry.to == Analytics::Recorder::To::Attribution)
        sent.push_back(entry.event);
    }
    return sent;
  };
  // These calls build on each other and cannot be reordered: activate3 is sent at five wins with
  // one reward collected and does not come again in the next call with five wins.
  EXPECT_THAT(report(1, {}), ElementsAre("activate1", "finish0", "killingrewards0"));
  EXPECT_THAT(report(2, {}), ElementsAre("activate2", "finish1"));
  EXPECT_THAT(report(5, {0}),
              ElementsAre("killingrewards1", "activate3", "finish2", "finish_thirdround_killing"));
  EXPECT_THAT(report(5, {0, 1}), ElementsAre("killingrewards2", "finish3"));
  EXPECT_THAT(report(5, {0, 1}, true), ElementsAre("killingrewards3"));
}

using VictoryGiftWinsTest = AppTest;

TEST_F(VictoryGiftWinsTest, BothSidesTurnALossIntoAWinWhileTheGiftRuns) {
  SignInAs({.battles = 8});
  const int wins = Profile().Stats().Wins;
  const auto gift = App::GetMetagameHandlerClient().ClaimNoviceReward(-1);
  ASSERT_TRUE(PlayUntil([] { return App::NoviceRewardContent() != nullptr; }));
  App::AddNoviceRewardTotalBattles();
  ASSERT_TRUE(PlayUntil([&] { return Profile().Stats().Wins == wins + 1; }, 5));
  // The resync takes the figures from the server. Still one win more means that the server has
  // counted it too, and that it was not added twice.
  Resync();
  EXPECT_EQ(Profile().Stats().Wins, wins + 1);
}

}  // namespace
