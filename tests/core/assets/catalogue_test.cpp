/*
 * Checks how asset ids compare and are stored, then how a catalogue, which says what bundle holds
 * an asset, is loaded, refused, replaced or read from packaged files. The manager tests mostly
 * publish bundles on the fixture's host, load the resulting id with LoadCatalogue and prove the
 * outcome by claiming assets. A failure comes back as a message or in a claim's Exception, and
 * request counts show what was fetched.
 */
#include "core/assets/asset_manager_fixture.h"
#include "engine/bundles/bundle_cache.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/fields/mapping.h"
#include "engine/graphics/texture.h"

namespace AssetSystem {
namespace {

using testing::HasSubstr;

TEST(AssetIds, CompareAndAreStored) {
  EXPECT_EQ(SpriteId("g", 2), TextureId("g", 2));
  EXPECT_NE(AssetId(""), AssetId());
  EXPECT_EQ(AssetId("", 5).GetHashCode(), 0u);
  EXPECT_EQ(FromJson<MeshId>("models/tank"), AssetId("models/tank"));
  EXPECT_EQ(FromJson<SceneAssetId>(WriteJson(AssetId("g", 2))), AssetId("g", 2));
  EXPECT_EQ(SceneAssetId::GetSceneNameFromFullPath("Assets/Arena.night.scene"), "Arena.night");

  // Only the hash takes part in the comparison, not the CRC.
  EXPECT_EQ(AssetsDataId("h", 1), AssetsDataId("h", 2));
  // 4000000000 lies above the signed 32-bit limit of 2147483647, so a CRC kept as a 32-bit int
  // would not survive.
  EXPECT_EQ(WriteJson(AssetsDataId("h", 4000000000)).ToString(),
            R"({"_hash":"h","_crc":4000000000})");
  EXPECT_EQ(AssetsDataId::LoadFromJson("{}"), AssetsDataId::Invalid());
  // Hash and CRC go in before the extension, which starts at the dot of tanks.hd.
  EXPECT_EQ((AssetsData::AssetBundleInfo{"tanks.hd", "h", 7, 0, true}.FileName()), "tanks_h_7.hd");
}

TEST_F(AssetManagerTest, TheAssetsFolderNeedsNeitherHostNorCatalogue) {
  AssetManager::RepositoryProvider() = nullptr;
  Service<Resources>().AddFile("models/tank.json", R"({"name": "Tank"})");
  Service<Scenes>().Register("Garage");
  EXPECT_EQ(LoadCatalogue(AssetsDataId::LoadFromResources()), "");

  const ObjectTemplateId tank("models/tank");
  const SceneAssetId garage("Garage");
  const auto claim = AssetManager::LoadBundlesTask({tank, garage, AssetId("BuildInfo")});
  ASSERT_TRUE(claim->IsFinished() && !claim->Exception());
  EXPECT_EQ(claim->LoadAsset(tank)->Root().name, "Tank");
  Await(claim->LoadSceneTask(garage, LoadSceneMode::Single));
  EXPECT_EQ(Service<Scenes>().Active().name, "Garage");

  // An empty id, a folder, a path that climbs out and a sub-asset number for a template without
  // children are refused alike.
  for (const AssetId& id :
       {AssetId(), AssetId("models"), AssetId("../README"), AssetId("models/tank", 1)}) {
    EXPECT_EQ(Claim({id})->Exception().Message(), "Invalid Assets Ids") << id.ToString();
  }
}

TEST_F(AssetManagerTest, LoadsDependenciesSubAssetsAndScenes) {
  // The trailing 0 is the index of bundle a in the published list, so claiming from map must load
  // a as well.
  const ContentHost::Bundle map{
      "map",
      {{"tank.json", R"({"children": [{"name": "Hull"}, {"name": "Gun"}]})"},
       {"scenes/Dunes.json", "{}"}},
      {0}};
  LoadCatalogue(host.Publish({TextBundle("a"), map}));
  // Children count from 1: Hull is 1 and Gun is 2.
  const ObjectTemplateId gun("guid:tank.json", 2);
  const auto claim = Claim({gun});
  EXPECT_TRUE(AssetManager::AreAssetIdsLoaded({Text("a")}));
  EXPECT_EQ(claim->LoadAsset(gun)->Root().name, "Gun");
  EXPECT_EQ(Await(claim->LoadAssetTask(gun))->Asset()->Root().name, "Gun");
  EXPECT_FALSE(claim->LoadAsset<TextResource>(AssetId(gun)));

  claim->LoadScene(SceneAssetId("guid:scenes/Dunes.json"), LoadSceneMode::Additive);
  Frames();
  EXPECT_TRUE(Service<Scenes>().IsLoaded("Dunes"));
}

TEST_F(AssetManagerTest, APictureAmongTheSubAssetsLoadsAsASprite) {
  const std::string picture = Texture(2, 2).EncodePng();
  LoadCatalogue(
      host.Publish({{"art", {{"ui/icons.png", picture}, {"ui/icons#gold.png", picture}}}}));
  // icons#gold.png is stored beside icons.png and becomes its sub-asset 1; both hold the same
  // picture, so only the name tells them apart.
  const SpriteId gold("guid:ui/icons.png", 1);
  const auto sprite = Claim({gold})->LoadAsset(gold);
  ASSERT_TRUE(sprite);
  EXPECT_EQ(sprite->name, "icons#gold");
}

TEST_F(AssetManagerTest, OneCatalogueLoadAtATimeAndNoneTwice) {
  const AssetsDataId id = host.Publish({TextBundle("a")});
  const auto first = AssetManager::LoadAssetsDataTask(id);
  EXPECT_EQ(LoadCatalogue(id), "Another loading still in progress");
  EXPECT_FALSE(Await(first)->Exception());
  EXPECT_TRUE(AssetManager::LoadAssetsDataTask(id)->IsFinished());
  const int64_t size = PackBundle(TextBundle("a").files).bytes.size();
  // Half as much again as the bundles take, plus 4 MiB: 4000 bytes would give 6000 + 4194304 =
  // 4200304.
  EXPECT_EQ(Service<BundleCache>().MaximumDiskSpace(), size * 3 / 2 + 4194304);
}

TEST_F(AssetManagerTest, ABadCatalogueChangesNothing) {
  LoadAbc();
  auto stored = [&](std::string bundle) {
    return host.PublishCatalogue(
        {{"AssetsData.json", R"({"_assetBundlesInfos": [)" + bundle + "]}"}});
  };
  // The last entry names dependency 1 while its list holds only index 0. Each bad catalogue must
  // fail before it touches the one in use, which the claim below still reads.
  const std::pair<AssetsDataId, const char*> cases[] = {
      {AssetsDataId(std::string(32, '0'), 1), "404"},
      {AssetsDataId("../../x", 1), "no file name"},
      {host.PublishCatalogue({{"Other.json", "{}"}}), "Assets Data Bundle invalid"},
      {stored(R"({"_name": "../a"})"), "Assets Data Bundle invalid"},
      {stored(R"({"_name": "a", "_dependenciesIndexes": [1]})"), "Assets Data Bundle invalid"},
  };
  for (const auto& [id, message] : cases) EXPECT_THAT(LoadCatalogue(id), HasSubstr(message));
  EXPECT_EQ(AssetManager::AssetsDataIds().size(), 1u);
  EXPECT_TRUE(Claim({Text("a")})->LoadAsset(Text("a")));
}

TEST_F(AssetManagerTest, ANewerCatalogueReplacesWhatChanged) {
  LoadAbc();
  const auto held = Claim({Text("a")});
  // Bundle a is claimed and its content would change, so the whole catalogue is refused.
  EXPECT_EQ(LoadCatalogue(host.Publish({TextBundle("a", '2')})),
            "Load failed, can't unload some in-use bundles");

  host.Stall("b");
  const auto waiting = AssetManager::LoadBundlesTask({Text("b")});
  ASSERT_TRUE(AwaitRequests("b", 1));
  host.Spoil("b", nullptr);
  // Now a is unchanged and b is not loaded yet, so the catalogue is accepted; the waiting claim
  // then ends with the new b.
  EXPECT_EQ(LoadCatalogue(host.Publish({TextBundle("b", '2'), TextBundle("a")})), "");
  EXPECT_EQ(Await(waiting)->LoadAsset(Text("b"))->text[0], '2');
  EXPECT_EQ(held->LoadAsset(Text("a"))->text[0], '1');
  EXPECT_EQ(host.Requests("a"), 1);
  // Bundle c is absent from the new catalogue but stays known from the old one.
  EXPECT_EQ(AssetManager::GetAssetName(Text("c")), "c.txt");
}

TEST_F(AssetManagerTest, PackagedBundlesLoadWithoutAHostAndFaultWhenDamaged) {
  const AssetsDataId id = host.Publish({TextBundle("a"), TextBundle("b", '2')});
  Service<Folders>().assets = home / "assets";
  BuildAssetsData build;
  for (auto [file, bytes] : host.Files()) {
    // File names run bundle_hash_crc, so the first two parts give the bundle and its hash.
    const auto parts = Split(file, '_');
    build._streamingAssetBundles.push_back({std::string(parts[0]), std::string(parts[1])});
    ASSERT_TRUE(WriteFile(home / "assets/AssetBundles" / file, parts[0] == "b" ? "noise" : bytes));
  }
  AssetManager::Instance()->Object().DestroyNow();
  Service<Resources>().AddFile("BuildAssetsData.json", WriteJson(build).ToString());
  // The new manager comes only after BuildAssetsData.json is in place, as that file lists the
  // packaged bundles.
  Add<AssetManager>();

  EXPECT_EQ(LoadCatalogue(id), "");
  EXPECT_TRUE(Claim({Text("a")})->LoadAsset(Text("a")));
  EXPECT_THAT(Claim({Text("b")})->Exception().Message(), HasSubstr("not an asset bundle"));
  EXPECT_EQ(host.Requests("assetsdata") + host.Requests("a") + host.Requests("b"), 0);
}

TEST_F(AssetManagerTest, WaitingClaimsEndWithTheManager) {
  LoadAbc();
  const auto claim = AssetManager::LoadBundlesTask({Text("a")});
  const auto catalogue = AssetManager::LoadAssetsDataTask(host.Publish({TextBundle("d")}));
  Frames();
  AssetManager::Instance()->Object().DestroyNow();
  // Destroying the manager cancels both tasks, so nobody waits for ever; a later claim faults with
  // its own message instead.
  EXPECT_TRUE(claim->IsCancelled() && catalogue->IsCancelled());
  EXPECT_EQ(Claim({Text("a")})->Exception().Message(), "Not ready");
}

}  // namespace
}  // namespace AssetSystem
