/*
 * Runs the analytics module from its entry points to the recorder that stands in for the services.
 * The first tests compare the forms an event takes for different loggers, then the reports,
 * monitors, timers and queues that feed them. The later fixtures control the start itself:
 * AnalyticsStartTest runs the application several times over one settings file, and
 * CrashReportTest holds back the crash service's start. Several receivers work through queues, so
 * time or frames must pass before their output is compared.
 */
#include "core/analytics/module.h"

#include "core/analytics/analytics_data.h"
#include "core/analytics/attribution.h"
#include "core/analytics/crash_report.h"
#include "core/analytics/events/connection.h"
#include "core/analytics/events/session.h"
#include "core/analytics/game_monitor.h"
#include "core/analytics/monitor.h"
#include "core/analytics/quality_timers.h"
#include "core/analytics/services/loggers.h"
#include "core/analytics/services/services.h"
#include "core/device/build_info.h"
#include "engine/storage/files.h"
#include "engine/storage/settings.h"
#include "support/core/analytics_test.h"

namespace {

using Analytics::Recorder;
using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;
using ZRV::Modules::AppsFlyerModule::AppsFlyer;
namespace Module = ZRV::Modules::Analytics;
using AnalyticsModuleTest = AnalyticsTest;

TEST_F(AnalyticsModuleTest, EachLoggerHasItsOwnFormOfAnEvent) {
  // Covers a null, a boolean and a name that the module fills in itself. The null is left out for
  // Native and Attribution, reads "null" for Crash and is blank in the breadcrumbs. The module's
  // own PlayerId replaces the caller's.
  Module::LogEvent("e", {{"none", nullptr}, {"flag", true}, {"PlayerId", "the caller's"}});
  RunFor(0.1);

  // The doubled brace at the end is fmt's escape for a single one, so this text also closes the
  // JSON object.
  const std::string common = fmt::format(
      R"("PlayerId":"{}","AppVersion":"{}","Platform":"Linux","SystemLanguage":"English","Locale":"US"}})",
      kPublicId, ZRV::Core::BuildInfo::AppVersion());
  EXPECT_THAT(SentTo(To::Native), ElementsAre(R"(e {"flag":"True",)" + common));
  EXPECT_THAT(SentTo(To::Attribution), ElementsAre(R"(e {"flag":"True",)" + common));
  EXPECT_THAT(SentTo(To::Crash), ElementsAre(R"(e {"none":"null","flag":"True",)" + common));
  EXPECT_THAT(SentTo(To::Breadcrumbs),
              ElementsAre(StartsWith("Event: e - Timed: False\nParams:\nnone: \nflag: True\n")));
}

TEST_F(AnalyticsModuleTest, BreadcrumbsKeepTheirOrderAndHideThePrivateId) {
  ZRV::Modules::AnalyticsModule::CrashlyticsAnalyticsLogger logger;
  logger.StartSession(true);
  logger.SetUserAttributes({{"id", kPrivateId}});
  logger.LogEvent("e", true);
  RunFor(0.1);
  EXPECT_THAT(SentTo(To::Breadcrumbs),
              ElementsAre("StartSession. first session True {}",
                          "Set user attributes: id: (private)\n {}", "Event: e - Timed: True {}"));
}

// The first two runs fill one interval of 120 seconds: 60 * 4 + 60 * 8 = 720 frames make 6 per
// second, with 8 and 4 as the extremes. The third run reports 4 and a maximum of 4, which shows
// that the 8 was not carried over.
TEST_F(AnalyticsModuleTest, EachPerformanceReportTellsOfItsOwnInterval) {
  auto& game = *ZRV::Modules::GameMonitor::Instance();
  game.Start(game.PerformanceReporter(ZRV::Modules::Monitor("Game")));
  const auto run = [&](int seconds, int fps) {
    for (int frame = 0; frame < seconds * fps; ++frame) world.Step(1.0 / fps);
  };
  run(60, 4);
  run(60, 8);
  game.SetIsGameplay(true);
  run(121, 4);
  EXPECT_THAT(
      SentTo(To::Monitor),
      ElementsAre(
          "(start) {}",
          AllOf(
              StartsWith(R"(Game.performanceReport {"fps":"6","maxFps":"8","minFps":"4","mem":")"),
              EndsWith(R"("memTotal":"4,294,967,296.00","isGameplay":"False"})")),
          AllOf(HasSubstr(R"("fps":"4","maxFps":"4")"), EndsWith(R"("isGameplay":"True"})"))));
}

// The player's id was set earlier and still appears beside the new field, so a change sends the
// whole header again.
TEST_F(AnalyticsModuleTest, TheHeaderGathersItsFields) {
  Analytics::SetInternetReachability(2);
  EXPECT_THAT(SentTo(To::Native),
              ElementsAre(fmt::format(R"((header) {{"ZRVPlayerId":"{}","conn":"2"}})", kPublicId)));
}

TEST_F(AnalyticsModuleTest, AMonitorLaysTheEventOverItsDefaults) {
  const ZRV::Modules::Monitor monitor("Net", {{"host", "a"}, {"tries", 1}});
  // The event's own tries replaces the default and the empty text is left out. The next event
  // shows tries as 1 again, so the defaults themselves are not changed.
  monitor.LogEvent("fail", {{"tries", 2}, {"text", ""}});
  monitor.LogEvent("ok");
  EXPECT_THAT(SentTo(To::Monitor), ElementsAre("(start) {}", R"(Net.fail {"host":"a","tries":"2"})",
                                               R"(Net.ok {"host":"a","tries":"1"})"));
}

TEST_F(AnalyticsModuleTest, TimersRunInRealTimeFromTheirFirstStartAndEndOnce) {
  using namespace GameQualityAnalytics;
  // Stops game time, so a timer that followed it would report 0 here.
  world.clock.timeScale = 0;
  StartMatchmaking();
  world.Step(1.0005);
  // Does not restart the running timer: the result is 1.0005 + 0.5 seconds, cut to 1500
  // milliseconds.
  StartMatchmaking();
  world.Step(0.5);
  EndMatchmaking();
  // The end above has already closed this timer, so the cancel sends nothing. Neither does the end
  // of game loading, which was never started.
  CancelMatchmaking();
  EndGameLoading();
  // No start is called for this timer in the test, yet it reports the full 1500. The second end is
  // ignored.
  EndStartupLoading();
  EndStartupLoading();
  StartMatchmaking();
  CancelMatchmaking();
  EXPECT_THAT(Take(), ElementsAre(R"(Native ZRVMonitor_MatchmakeSuccess {"elapsedTime":"1500"})",
                                  R"(Native ZRVMonitor_Startup {"elapsedTime":"1500"})",
                                  R"(Native ZRVMonitor_MatchmakeCancel {"elapsedTime":"0"})"));
}

TEST_F(AnalyticsModuleTest, AttributionTakesOneUserARunAndOneEventAFrame) {
  AppsFlyer& attribution = *AppsFlyer::Instance();
  attribution.TrackAppLaunch("first");
  attribution.TrackAppLaunch("second");
  attribution.LogEvent("a", {});
  // The thrown error is logged once and does not stop the queue, since b still goes out after it.
  attribution.CacheTask([] { throw Error("broken task"); });
  attribution.LogEvent("b", {});
  Frames();
  EXPECT_THAT(SentTo(To::Attribution), ElementsAre(R"((user) {"id":"first"})", "a {}"));
  Frames();
  EXPECT_EQ(SentTo(To::Attribution).back(), "b {}");
  EXPECT_EQ(log.Count("broken task"), 1);
}

class AnalyticsStartTest : public WorldTest {
 protected:
  // One run of the application on this device; answers with what the native library got.
  std::vector<std::string> RunOnce(const std::function<void()>& play) {
    // A World of its own plays the part of a fresh process. What passes from run to run is the
    // settings file, which lies in the fixture's home.
    World run;
    run.Service<Settings>().Open(home / "settings.json");
    // Installed before Start, so that the "(start)" entry is caught too.
    const Recorder& recorder = Recorder::Install();
    Analytics::Start();
    play();
    std::vector<std::string> events;
    for (const auto& entry : recorder.Entries()) {
      if (entry.to == Recorder::To::Native) events.push_back(entry.event);
    }
    return events;
  }
};

TEST_F(AnalyticsStartTest, TheInstallationIsRememberedFromRunToRun) {
  std::string installId;
  const auto first = RunOnce([&] {
    // The second run leaves this call out and still counts as session 2.
    Module::Initialize();
    Analytics::CreatedUser();
    EXPECT_TRUE(Module::IsFirstSession());
    installId = Module::FirstInstallId();
  });
  const auto second = RunOnce([&] {
    Analytics::CreatedUser();
    EXPECT_FALSE(Module::IsFirstSession());
    EXPECT_EQ(Module::SessionCount(), 2);
    EXPECT_EQ(Module::FirstInstallId(), installId);
  });
  EXPECT_TRUE(UniqueId::TryParse(installId));
  EXPECT_THAT(first, ElementsAre("(start)", "AppUpdate", "CreatedUser"));
  EXPECT_THAT(second, ElementsAre("(start)"));
}

TEST_F(AnalyticsStartTest, TheSettingsChooseTheLoggers) {
  const std::string console = "ZRV.Modules.AnalyticsModule.ConsoleAnalyticsLogger";
  // Set before the first event, by which time the loggers are chosen. The console is listed twice
  // but logs the event once, and the unknown name is reported through the monitor.
  AnalyticsData::Data().AvailableAnalyticsLoggers = {
      {"Nobody", true},
      {console, true},
      {console, true},
      {"ZRV.Modules.AnalyticsModule.TankzrvAnalyticsLogger", false}};
  const Recorder& recorder = Recorder::Install();
  Module::LogEvent("e");

  EXPECT_EQ(log.Count("Event: e - Timed: False"), 1);
  EXPECT_EQ(log.Count("Tankzrv could not be instantiated"), 1);
  EXPECT_EQ(recorder.Entries().back().ToString(),
            R"(Monitor Analytics.faildToInstantiate {"logger":"Nobody"})");
  EXPECT_EQ(Module::FirstInstallId(), "");
}

TEST_F(AnalyticsStartTest, ASettingWritesTheRecordToAFile) {
  AnalyticsData::Data().RecordFile = "analytics.jsonl";
  Analytics::Start();
  Analytics::ConnectingToServer("localhost");
  // The line break in front shows that the entry stands on its own line after earlier ones. A file
  // that cannot be read becomes empty text and fails the match.
  EXPECT_THAT(
      ReadFile(home / "data/analytics.jsonl").value_or(""),
      EndsWith(
          "\n"
          R"({"to":"Events","event":"ConnectingUrl","parameters":{"connecting_Url":"localhost"}})"
          "\n"));
}

class CrashReportTest : public WorldTest {
 protected:
  // Keeps the start callback until the test calls it, so the test decides when and how the start
  // ends. From keys it records the value alone, and an error as the word "error".
  struct SlowService : Analytics::CrashService {
    bool Listens() const override { return true; }
    void Start(std::function<void(Expected<>)> done) override { started = std::move(done); }
    void OnLink(std::function<void(std::string_view)> received) override {
      link = std::move(received);
    }
    void SetKey(std::string_view key, std::string_view value) override { got.emplace_back(value); }
    void ReportError(std::string_view error) override { got.emplace_back("error"); }

    std::function<void(Expected<>)> started;
    std::function<void(std::string_view)> link;
    std::vector<std::string> got;
  };

  // The member below is already set here, because default member initializers run before the
  // constructor's body.
  CrashReportTest() { world.Provide<Analytics::CrashService>(service); }

  std::shared_ptr<SlowService> service = std::make_shared<SlowService>();
};

TEST_F(CrashReportTest, ALimitedAmountOfWorkWaitsForTheService) {
  CrashlyticsWrapper::SetKeyValue("Scene", "menus");
  CrashlyticsInit::CacheTask([] { throw Error("broken"); });
  // Together with the two entries above this is more than the queue holds. The oldest work is kept
  // and the surplus is dropped.
  for (int i = 0; i < 2000; ++i) CrashlyticsWrapper::SetKeyValue("Scene", "battle");
  RunFor(3);
  EXPECT_THAT(service->got, IsEmpty());

  service->started({});
  ASSERT_TRUE(RunUntil([&] { return service->got.size() == 3; }, 1.1));
  EXPECT_THAT(service->got, ElementsAre("menus", "error", "battle"));
  RunFor(40);
  // The failed task took up a place as well, and its "error" counts towards the total.
  EXPECT_EQ(service->got.size(), Analytics::FrameQueue::kMostWaiting);

  service->link("brakmor://clan");
  EXPECT_EQ(CrashlyticsInit::GetDeepLink(), "brakmor://clan");
}

TEST_F(CrashReportTest, WorkIsDroppedWhenTheServiceCannotStart) {
  // Each task holds a copy of this pointer, so a use count of 1 at the end proves that both tasks
  // were destroyed and not merely left waiting.
  const auto held = std::make_shared<int>();
  CrashlyticsInit::CacheTask([held] { ADD_FAILURE(); });
  // The service must have received its callback before the next line, as calling an empty
  // std::function throws.
  Frames();
  service->started(Failure("outdated"));
  CrashlyticsInit::CacheTask([held] { ADD_FAILURE(); });
  RunFor(2);
  EXPECT_EQ(held.use_count(), 1);
  EXPECT_EQ(log.Count("dependencies: outdated"), 1);
}

}  // namespace
