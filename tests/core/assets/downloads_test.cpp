/*
 * Puts bundle downloads through damaged answers, stalls, a full disk and changing networks. A test
 * shapes the host's answers with Spoil, Stall and Resume, claims bundles or queues them for the
 * background, then moves game time with world.Step or waits for the host with AwaitPeer. Request
 * counts and cached files tell whether a bundle came from the network or the disk. Claims and
 * background downloads share two slots, so stalling two bundles is how a test fills them.
 */
#include <sys/resource.h>

#include <csignal>

#include "core/assets/asset_manager_fixture.h"
#include "core/loading/web_request_task.h"

namespace AssetSystem {
namespace {

using testing::HasSubstr;
using testing::IsEmpty;
using Answer = HttpServer::Response;

// While it lives, no file of this process grows beyond a kilobyte.
class FullDisk {
 public:
  FullDisk() {
    getrlimit(RLIMIT_FSIZE, &_before);
    // Only the soft limit is lowered; a lowered hard limit could not be raised again without
    // privileges.
    const rlimit limit{1024, _before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
  }
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &_before);
    std::signal(SIGXFSZ, _handler);
  }

 private:
  // Runs before the constructor body, so the signal is ignored before the limit exists. Otherwise
  // writing past 1024 bytes would end the process instead of failing.
  sighandler_t _handler = std::signal(SIGXFSZ, SIG_IGN);
  rlimit _before;
};

TEST_F(AssetManagerTest, DownloadsOnceThenServesFromTheCache) {
  std::vector<bool> downloads;
  AssetManager::AssetBundleLoaded().Bind(
      AssetManager::Instance(),
      [&](const std::string&, const LoadStats& stats) { downloads.push_back(stats.IsDownload); });
  LoadAbc();
  EXPECT_FALSE(AssetManager::AreAssetIdsAvailable({Text("a")}));
  auto claim = Claim({Text("a")});
  EXPECT_EQ(claim->LoadAsset(Text("a"))->text, std::string(3000, '1'));
  EXPECT_GT(claim->DownloadedBytes(), 3000);
  EXPECT_EQ(claim->Progress(), 1);

  UnloadUnclaimed();
  // The claim still holds a, so low memory leaves it loaded; only after Dispose can it go.
  EXPECT_TRUE(AssetManager::AreAssetIdsLoaded({Text("a")}));
  claim->Dispose();
  UnloadUnclaimed();
  EXPECT_FALSE(claim->LoadAssetTask(Text("a")));

  claim = Claim({Text("a")});
  EXPECT_EQ(claim->DownloadSize(), 0);
  EXPECT_TRUE(Await(claim->LoadAssetTask(Text("a")))->Asset());
  EXPECT_EQ(host.Requests("a"), 1);
  EXPECT_THAT(downloads, testing::ElementsAre(true, false));
}

TEST_F(AssetManagerTest, ABadDownloadFaultsAndLeavesNothingBehind) {
  const std::pair<ContentHost::Flaw, const char*> cases[] = {
      {[](Answer& answer) { answer.cutAfter = 1000; }, "partial"},
      {[](Answer& answer) { answer.body.resize(1000); }, "damaged or cut short"},
      {[](Answer& answer) { answer.body[1000] ^= 1; }, "damaged or cut short"},
      {[](Answer& answer) {
         // A well-formed bundle with other content, which only the catalogue's CRC can tell from
         // the right one.
         answer.body = PackBundle({{"a.txt", "another"}}).bytes;
       },
       "its CRC is"},
      {[](Answer& answer) { answer.body = "<html>Log in to use this network</html>"; },
       "not an asset bundle"},
      {[](Answer& answer) { answer.status = 503; }, "503 Service Unavailable"},
  };
  LoadAbc();
  for (const auto& [flaw, message] : cases) {
    host.Spoil("a", flaw);
    const auto claim = Claim({Text("a")});
    EXPECT_THAT(claim->Exception().Message(), HasSubstr(message));
    EXPECT_FALSE(claim->LoadAsset(Text("a")));
    EXPECT_THAT(CachedFiles("a"), IsEmpty());
  }
  // One request for each case, so a failed claim does not ask again by itself.
  EXPECT_EQ(host.Requests("a"), std::ssize(cases));
  host.Spoil("a", nullptr);
  EXPECT_TRUE(Claim({Text("a")})->LoadAsset(Text("a")));
}

TEST_F(AssetManagerTest, AStalledDownloadTimesOut) {
  LoadAbc();
  host.Stall("a");
  const auto claim = AssetManager::LoadBundlesTask({Text("a")});
  ASSERT_TRUE(AwaitPeer([&] { return claim->Progress() > 0.4f; }));
  EXPECT_THAT(CachedFiles("a"), IsEmpty());
  world.Step(60);
  EXPECT_FALSE(claim->IsFinished());
  RunFor(2);
  ASSERT_TRUE(claim->Exception().Is<Framework::WebRequestException>());
  EXPECT_EQ(claim->Exception().Message(), "Timeout 408");
}

TEST_F(AssetManagerTest, TheDefaultHostStandsInForTheCountrysOnce) {
  ContentHost local;
  local.Publish({TextBundle("a"), TextBundle("b")});
  local.Spoil("a", [](Answer& answer) { answer.cutAfter = 10; });
  // The us entry is the one in use: b comes from local without touching the default host. Had de
  // been chosen, the default would have been asked for b.
  hosts = LocalizedHost(host.Url(), {{"de", "http://127.0.0.1:1"}, {"us", local.Url()}});
  LoadAbc();
  EXPECT_FALSE(Claim({Text("a"), Text("b")})->Exception());
  EXPECT_EQ(host.Requests("a"), 1);
  EXPECT_EQ(host.Requests("b"), 0);

  host.Spoil("c", [](Answer& answer) { answer.status = 500; });
  EXPECT_THAT(Claim({Text("c")})->Exception().Message(), HasSubstr("500"));
  // One request to each host: after the default has failed too, nothing is tried again.
  EXPECT_EQ(local.Requests("c") + host.Requests("c"), 2);
}

TEST_F(AssetManagerTest, OnAFullDiskTheGameGoesOnAndNothingIsKept) {
  LoadAbc();
  BundlesLoadTaskPtr claim;
  {
    FullDisk full;
    claim = Claim({Text("a")});
    AssetManager::QueueBackgroundDownload({Text("b")});
    EXPECT_TRUE(AwaitPeer([&] { return host.Requests("b") == 1 && !IsDownloading("b"); }));
  }
  EXPECT_EQ(claim->LoadAsset(Text("a"))->text.size(), 3000u);
  // One for a and one for b: each is over 1024 bytes, so neither can be written, yet the claim
  // keeps a usable in memory.
  EXPECT_EQ(log.Count("A bundle is not cached"), 2);
  EXPECT_THAT(CachedFiles("a"), IsEmpty());

  Frames(5);
  EXPECT_FALSE(IsDownloading("b"));
  // A failed background download rests; 5 frames are too few to end that, 61 seconds are enough.
  world.Step(61);
  EXPECT_TRUE(AwaitPeer([&] { return AssetManager::AreAssetIdsAvailable({Text("b")}); }));
}

TEST_F(AssetManagerTest, ATornFileInTheCacheIsDownloadedAgain) {
  LoadAbc();
  Claim({Text("a")});
  // A loaded bundle would be served from memory and the torn file never read.
  UnloadUnclaimed();
  std::filesystem::resize_file(CachedFiles("a").at(0), 1500);
  EXPECT_EQ(Claim({Text("a")})->LoadAsset(Text("a"))->text.size(), 3000u);
  EXPECT_EQ(host.Requests("a"), 2);
  EXPECT_GT(std::filesystem::file_size(CachedFiles("a").at(0)), 3000u);
}

TEST_F(AssetManagerTest, TwoDownloadsAtATimeAndNoneThatNobodyWants) {
  LoadAbc();
  host.Stall("a");
  host.Stall("b");
  auto first = AssetManager::LoadBundlesTask({Text("a"), Text("b")});
  const auto second = AssetManager::LoadBundlesTask({Text("b"), Text("c")});
  ASSERT_TRUE(AwaitRequests("a", 1) && AwaitRequests("b", 1));
  EXPECT_FALSE(IsDownloading("c"));

  // Dropping the only pointer ends the claim. Nobody else wants a, so it stops; b goes on because
  // second needs it, with no new request.
  first.reset();
  Frames();
  EXPECT_FALSE(IsDownloading("a"));
  host.Resume();
  EXPECT_FALSE(Await(second)->Exception());
  EXPECT_EQ(host.Requests("b"), 1);
}

TEST_F(AssetManagerTest, TheBackgroundYieldsToClaimsAndNeedsWiFi) {
  LoadAbc();
  host.Stall("a");
  host.Stall("b");
  AssetManager::QueueBackgroundDownload({Text("a"), Text("b")});
  ASSERT_TRUE(AwaitRequests("a", 1) && AwaitRequests("b", 1));
  const auto claim = AssetManager::LoadBundlesTask({Text("c")});
  Frames();
  // The claim for c takes one of the two slots, so the background keeps a and gives up b.
  EXPECT_TRUE(IsDownloading("a") && !IsDownloading("b"));
  Await(claim);

  Service<Device>().reachability = Reachability::CarrierData;
  world.Step(6);
  EXPECT_FALSE(IsDownloading("a") || IsDownloading("b"));

  host.Spoil("a", nullptr);
  host.Spoil("b", nullptr);
  Service<Device>().reachability = Reachability::LocalAreaNetwork;
  world.Step(6);
  EXPECT_TRUE(AwaitPeer([&] {
    return AssetManager::AreAssetIdsAvailable({Text("a"), Text("b")});
  }));
  // The background only fills the cache; a bundle is not loaded until a claim asks for it.
  EXPECT_FALSE(AssetManager::AreAssetIdsLoaded({Text("a")}));
}

TEST_F(AssetManagerTest, AFailedBackgroundDownloadRestsUntilTheQueueChanges) {
  LoadAbc();
  host.Spoil("a", [](Answer& answer) { answer.status = 404; });
  AssetManager::QueueBackgroundDownload({Text("a")});
  ASSERT_TRUE(AwaitPeer([&] { return log.Count("Error downloading background bundle: a ") == 1; }));
  world.Step(59);
  EXPECT_FALSE(IsDownloading("a"));
  AssetManager::QueueBackgroundDownload({Text("b")});
  // Queueing b also wakes a, which was still resting after 59 seconds and has kept its place in
  // the queue.
  EXPECT_TRUE(AwaitRequests("a", 2));
}

}  // namespace
}  // namespace AssetSystem
