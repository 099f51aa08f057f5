/*
 * Checks asset bundles from packing to disk cache: PackBundle turns a set of named files into
 * bytes with a hash and a CRC, an AssetBundleRequest unpacks them in the background, and the
 * AssetBundle hands out assets. BundleCache keeps such bytes on disk under name and hash. The
 * fixture packs one small set that most tests share.
 */
#include <random>

#include "engine/bundles/bundle_cache.h"
#include "engine/storage/files.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

using testing::HasSubstr;

// The names are chosen to be confused: "tank#story" belongs to "tank", while "tanker" merely
// begins the same way.
const BundleFiles kFiles{{"tank.json", R"({"children": [{"name": "Turret"}]})"},
                         {"tank#story.txt", "built in a day"},
                         {"tanker.txt", "oil"},
                         {"scenes/Map.json", "{}"}};

struct BundleTest : WorldTest {
  // Returns once the request is done, which includes failure, so callers still have to look at
  // Bundle() or ErrorText().
  std::shared_ptr<AssetBundleRequest> Await(std::shared_ptr<AssetBundleRequest> load) {
    EXPECT_TRUE(AwaitPeer([&] { return load->IsDone(); }));
    return load;
  }

  const PackedBundle packed = PackBundle(kFiles);
};

TEST_F(BundleTest, GivesItsAssetsByNameAndKind) {
  const auto bundle = Await(AssetBundleRequest::FromBytes(packed.bytes, packed.crc))->Bundle();
  const auto tank = bundle->LoadAsset<ObjectTemplate>("tank");
  ASSERT_TRUE(tank);
  EXPECT_EQ(bundle->LoadAsset("tank.json"), tank);
  EXPECT_FALSE(bundle->LoadAsset<ObjectTemplate>("tanker"));
  EXPECT_THAT(bundle->LoadAssetWithSubAssets("tank"),
              testing::ElementsAre(tank, bundle->LoadAsset("tank#story")));
  // Four files make three assets, as the scene is not counted.
  EXPECT_EQ(bundle->LoadAllAssets().size(), 3u);

  bundle->Unload();
  EXPECT_FALSE(bundle->LoadAsset("tank"));
  // Plain unloading empties the bundle but leaves assets already taken usable.
  EXPECT_TRUE(tank->Root().Find("Turret"));
}

TEST_F(BundleTest, UnloadingAllDiscardsWhatWasTaken) {
  for (const bool all : {false, true}) {
    const auto bundle = std::make_shared<AssetBundle>(kFiles);
    const auto text = bundle->LoadAsset<TextResource>("tanker");
    bundle->Unload(all);
    // The pointer stays valid either way; unloading all clears the content behind it.
    EXPECT_EQ(text->text, all ? "" : "oil");
  }
}

TEST_F(BundleTest, FillsTheGapsOfTheAssetsFolderOnly) {
  Resources& resources = Service<Resources>();
  EXPECT_FALSE(resources.Load<TextResource>("extra"));
  const auto load = Await(AssetBundleRequest::FromBytes(
      PackBundle({{"extra.txt", "new"}, {"BuildInfo.txt", "forged"}}).bytes));
  EXPECT_EQ(resources.Load<TextResource>("extra")->text, "new");
  // BuildInfo exists in the assets folder, and that one wins over the bundle's.
  EXPECT_NE(resources.Load<TextResource>("BuildInfo")->text, "forged");
}

TEST_F(BundleTest, RandomBytesGetAClearError) {
  std::string noise(4096, 0);
  // The fixed seed makes the noise the same on each run.
  std::ranges::generate(noise, std::mt19937(7));
  ASSERT_TRUE(WriteFile(home / "noise", noise));
  const auto load = Await(AssetBundleRequest::FromFile(home / "noise"));
  EXPECT_FALSE(load->Bundle());
  EXPECT_EQ(load->ErrorText(), "Cannot load the bundle noise: it is not an asset bundle");
}

TEST_F(BundleTest, EveryCutAndEveryFlippedByteIsNoticed) {
  EXPECT_EQ(UnpackBundle(packed.bytes), kFiles);
  EXPECT_THAT(UnpackBundle(packed.bytes, packed.crc + 1).error(), HasSubstr("CRC"));
  // Flips one bit in each byte, then cuts the data at each length, starting with no bytes at all.
  // The work grows with the square of the size, so kFiles should stay small.
  for (size_t i = 0; i < packed.bytes.size(); ++i) {
    std::string flipped = packed.bytes;
    flipped[i] ^= 0x40;
    EXPECT_FALSE(UnpackBundle(flipped)) << i;
    EXPECT_FALSE(UnpackBundle(packed.bytes.substr(0, i))) << i;
  }
}

TEST_F(BundleTest, TheCacheDropsWhatWasUnusedLongest) {
  BundleCache& cache = Service<BundleCache>();
  for (const char* name : {"a", "b", "c"})
    Await(cache.LoadAndStore(name, packed.hash, packed.crc, packed.bytes));
  // A was stored first but is used last, so with room for two bundles B has to go.
  for (const char* name : {"b", "c", "a"}) cache.MarkAsUsed(name, packed.hash);
  cache.SetMaximumDiskSpace(2 * packed.bytes.size());

  // A second cache reads what the first left on disk. A full address is reduced to its last part
  // without the query, and a different hash is a different version.
  const BundleCache nextRun;
  EXPECT_TRUE(nextRun.IsVersionCached("http://host/folder/a?x=1", packed.hash));
  EXPECT_FALSE(nextRun.IsVersionCached("a", Hash128{0, 1}));
  EXPECT_FALSE(nextRun.IsVersionCached("b", packed.hash));
}

TEST_F(BundleTest, TheCacheClearsAwayAnInterruptedWrite) {
  // Imitates the temporary file of a write that stopped after 20 bytes: a cache entry's name with
  // a random ending. It must neither count as cached nor remain on disk.
  const auto leftover =
      Service<Folders>().cache / "bundles" / ("a." + packed.hash.ToString() + ".Xy12Zq");
  ASSERT_TRUE(WriteFile(leftover, packed.bytes.substr(0, 20)));
  EXPECT_FALSE(Service<BundleCache>().IsVersionCached("a", packed.hash));
  EXPECT_FALSE(std::filesystem::exists(leftover));
}

}  // namespace
}  // namespace engine
