/*
 * Serves bundles from a local host to a real AssetManager, so tests can count requests, disturb
 * answers and look into the cache. The usual path is to publish a catalogue, load it by its id,
 * then claim assets, with Await running until the task ends. UnloadUnclaimed afterwards drops the
 * bundles that no claim holds.
 */
#pragma once

#include "core/assets/asset_manager.h"
#include "engine/storage/files.h"
#include "support/core/content_host.h"
#include "support/engine/world_test.h"

namespace AssetSystem {

// A manager with a real host, on which the bundles "a", "b" and "c" each hold one text.
struct AssetManagerTest : WorldTest {
  AssetManagerTest() {
    // hosts is read at each call, so a test may replace it later.
    AssetManager::RepositoryProvider() = [this] { return hosts; };
    Add<AssetManager>();
  }

  static ContentHost::Bundle TextBundle(std::string name, char filler = '1') {
    return {name, {{name + ".txt", std::string(3000, filler)}}};
  }
  static AssetIdOf<TextResource> Text(std::string bundle) {
    return AssetIdOf<TextResource>("guid:" + bundle + ".txt");
  }

  template <class Ptr>
  Ptr Await(Ptr task) {
    EXPECT_TRUE(AwaitPeer([&] { return task->IsFinished(); }));
    return task;
  }
  // The message of the fault, if any.
  std::string LoadCatalogue(AssetsDataId id) {
    const Fault fault = Await(AssetManager::LoadAssetsDataTask(id))->Exception();
    return fault ? fault.Message() : "";
  }
  void LoadAbc() {
    // ASSERT leaves only this helper, not the calling test.
    ASSERT_EQ(LoadCatalogue(host.Publish({TextBundle("a"), TextBundle("b"), TextBundle("c")})), "");
  }
  BundlesLoadTaskPtr Claim(AssetIds ids) { return Await(AssetManager::LoadBundlesTask(ids)); }

  bool AwaitRequests(std::string bundle, int count) {
    // Compares for equality, so a count already passed is never met.
    return AwaitPeer([&] { return host.Requests(bundle) == count; });
  }
  bool IsDownloading(std::string bundle) {
    return AssetManager::Instance()->GetAssetPath(Text(bundle))->AssetBundleState->IsDownloading();
  }
  // Whole or not.
  std::vector<std::filesystem::path> CachedFiles(std::string bundle) {
    std::vector<std::filesystem::path> files;
    for (const std::filesystem::path& file :
         std::filesystem::directory_iterator(Service<Folders>().cache / "bundles")) {
      // The underscore keeps assetsdata out of the files of bundle a.
      if (file.filename().string().starts_with(bundle + "_")) files.push_back(file);
    }
    return files;
  }
  void UnloadUnclaimed() {
    world.NotifyLowMemory();
    Frames();
  }

  // Must precede hosts, which is built from its address.
  ContentHost host;
  LocalizedHost hosts{host.Url()};
};

}  // namespace AssetSystem
