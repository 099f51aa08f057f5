/*
 * Drives the remote config client with a downloader under the test's control. StartClient binds
 * the listeners and hands over the downloader, which records each target and keeps the completion
 * callback; Answer then plays the server. The last case uses the built-in downloader instead.
 */
#include "platform/remote_config/remote_config.h"

#include "engine/storage/settings.h"
#include "support/engine/world_test.h"

namespace {

using namespace ZRV::Modules;

struct Offers : BasicRemoteConfig {
  int Count = 1;
  FIELDS_AND(BasicRemoteConfig, Count)
};

struct RemoteConfigTest : WorldTest {
  void StartClient() {
    RemoteConfig::Changed().Bind(&listener, [this] { told += "changed "; });
    RemoteConfig::ConfigUnchanged().Bind(&listener, [this] { told += "same "; });
    RemoteConfig::DownloadFinished().Bind(&listener, [this] { told += "finished "; });
    RemoteConfig::Initialize(
        [this](const SecureNetworking::Target& target, RemoteConfig::Done done) {
          asked.push_back(target);
          waiting = std::move(done);
        });
    Frames();
  }
  void Answer(const std::string& text, bool success = true) {
    // The callback is taken out before it runs, because the client may ask for its next download
    // inside the call and store a new callback here.
    std::exchange(waiting, {})(success, text);
  }
  void ResumeAfter(double seconds) {
    world.SetPaused(true);
    world.SetPaused(false);
    world.Step(seconds);  // A paused world stands still; its next frame holds the whole pause.
  }
  static int Count() { return RemoteConfig::Get<Offers>("Offers", {{}, -1}).Count; }

  Tracked listener;
  std::string told;
  std::vector<SecureNetworking::Target> asked;
  RemoteConfig::Done waiting;
};

TEST_F(RemoteConfigTest, StartsWithTheStoredTextAndKeepsItOverAFailure) {
  Service<Settings>().SetString("RemoteConfig.CacheData", R"({"Offers": {"Count": 2}})");
  StartClient();
  Answer("Bad Gateway", false);
  EXPECT_EQ(Count(), 2);
  EXPECT_EQ(log.Count("Download remote config failed: Bad Gateway"), 1);

  // 600 seconds are too short for a new download. The next 61 are enough because time adds up from
  // the last one: 600 + 61 = 661.
  ResumeAfter(600);
  EXPECT_FALSE(waiting);
  for (const double seconds : {61, 661}) {
    ResumeAfter(seconds);
    Answer(R"({"Offers": {"Count": 3}})");
  }
  EXPECT_EQ(Count(), 3);
  EXPECT_EQ(told, "changed finished same finished ");
  EXPECT_EQ(Service<Settings>().GetString("RemoteConfig.CacheData"), R"({"Offers": {"Count": 3}})");
}

TEST_F(RemoteConfigTest, AnUnreadableSectionGivesTheDefault) {
  StartClient();
  // In the last text Count is readable, but one bad field discards the whole section, so the
  // result is -1 and not 5.
  for (const char* text : {"{}", "[1]", "<html>", R"({"Offers": {"Count": 5, "Enabled": []}})"}) {
    RemoteConfig::Instance()->Download();
    Answer(text);
    EXPECT_EQ(Count(), -1) << text;
    EXPECT_FALSE(RemoteConfig::Get<std::optional<Offers>>("Offers"));
  }
}

TEST_F(RemoteConfigTest, AForcedUpdateDropsTheRunningDownload) {
  StartClient();
  const auto tests = std::make_shared<QueryParameters>(QueryParameters{{"abt[Offers]", "2"}});
  for (int i = 0; i < 2; ++i) {
    RemoteConfig::AddCustomParameters(tests);
    RemoteConfig::ForceUpdate();
  }
  // This answers the download from the start, whose text is dropped. The client asks again within
  // the call, which gives the next Answer its callback, so two forced updates cost one extra
  // download.
  Answer(R"({"Offers": {"Count": 2}})");
  EXPECT_EQ(Count(), -1);
  Answer(R"({"Offers": {"Count": 3}})");
  EXPECT_EQ(Count(), 3);

  ASSERT_EQ(asked.size(), 2);
  EXPECT_EQ(asked[1].login, "rcuser");
  // The parameters were added twice but must appear once: game_v may hold no percent sign, so a
  // second abt entry at the end could not match.
  EXPECT_THAT(asked[1].queryParameters->ToString(),
              testing::MatchesRegex("region=US&language=en&os_v=.*&platform=android&build_n=[^&]+&"
                                    "lib_v=2.1.0&game_v=[^%]*&abt%5BOffers%5D=2"));
}

TEST_F(RemoteConfigTest, AMissingPinIsOneFailedDownload) {
  RemoteConfig::Initialize();
  Frames();
  EXPECT_THAT(log.Errors(), testing::IsEmpty());

  ModuleData::Shared<RemoteConfigData>().host = "https://127.0.0.1:1";
  RemoteConfig::ForceUpdate();
  // The first attempt has already failed by now, so this one starts a download of its own and a
  // second failure is logged.
  RemoteConfig::ForceUpdate();
  EXPECT_EQ(log.Count("Download remote config failed: "), 2);
}

}  // namespace
