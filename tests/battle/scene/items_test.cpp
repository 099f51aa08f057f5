#include "battle/scene/items_spawner.h"
#include "battle/scene/loot_spawner.h"
#include "battle/scene/map_info.h"
#include "battle/scene/map_loader.h"
#include "core/utils/scene_objects.h"
#include "data/modes/map_scene_data.h"
#include "engine/loading/scenes.h"
#include "support/battle/shipped_match_test.h"
#include "support/battle/tank_test.h"

namespace {

class ItemsTest : public ShippedMatchTest {
 public:
  Item& Drop(std::string_view file, Vector3 position,
             Item::SpawnType how = Item::SpawnType::ParachuteDrop) {
    return Item::Of(Asset<ObjectTemplate>(fmt::format("items/{}", file)).Get())
        ->Drop(how, position);
  }
  std::vector<Item*> Items() { return world.FindAll<Item>(); }
  size_t Effects() {
    return std::ranges::count(world.Roots(), "PickUp(Clone)", &SceneObject::name);
  }
};

TEST_F(ItemsTest, TheyArriveByParachuteOrWithAHop) {
  Item& falling = Drop("gas", {1, 100, 2});
  Item& hopping = Drop("points", {5, 0, 0}, Item::SpawnType::TankDestructionDrop);
  EXPECT_TRUE(Drop("points_booster", {9, 0, 0}).HasLanded());
  StepFor(0.25f);
  EXPECT_GT(hopping.Object().Position().y, 2);
  StepFor(6.3f);
  EXPECT_EQ(hopping.Object().Position(), Vector3(5, 0, 0));
  EXPECT_TRUE(falling.Object().Find("Parachute")->ActiveSelf());
  StepFor(0.2f);
  EXPECT_EQ(falling.Object().Position(), Vector3(1, 0, 2));
  EXPECT_FALSE(falling.Object().Find("Parachute")->ActiveSelf());
  EXPECT_TRUE(falling.Object().Find("Highlight")->ActiveSelf());
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(ItemsTest, ATankTakesThemAndOnlyThatLeavesAnEffect) {
  TankController& tank = StartRoom("TeamBattleMillbrook");
  tank.SetEnergy(1);
  for (const char* file : {"fix_pack", "score", "hard_currency"}) Drop(file, tank.Position());
  Steps(2);
  const TankNetwork::BattleProfile& profile = *tank.UserProfile();
  EXPECT_TRUE(tank.FullEnergy());
  EXPECT_EQ(profile.Stats().TotalPacks(), 3);
  EXPECT_GT(profile.Stats().score, 0);
  EXPECT_EQ(session.TeamScores().at(GameTeam::A), profile.Stats().score);
  EXPECT_EQ(Effects(), 3u);

  StepFor(4);
  Drop("soft_currency", {0, 100, 0});
  Service<Scenes>().Unload("millbrook");
  EXPECT_EQ(Effects(), 0u);
}

TEST_F(ItemsTest, DropsKeepToTheirTimersAndLimits) {
  const ItemsSpawner& spawner =
      *Load(R"({"children": [{"name": "A"}, {"name": "B"}, {"name": "C"}, {"name": "D"}],
    "components": [{"type": "ItemsSpawner", "_maxSpawned": 3, "_spawnPoints": ["A", "B", "C", "D"], "_spawners": [
      {"type": "FixPackItem", "pack": "items/fix_pack", "startSpawningDelay": 1, "spawnSeconds": 2,
       "maxActiveSimultaneous": 2, "spawnPercentage": 100},
      {"type": "GasItem", "pack": "items/gas", "startSpawningDelay": 8, "spawnSeconds": 1,
       "maxActiveSimultaneous": 9, "spawnPercentage": 100},
      {"type": "ScoreItem", "pack": "items/score", "maxActiveSimultaneous": 9}]}]})")
           .GetComponent<ItemsSpawner>();
  for (const auto [seconds, count] : {std::pair(0.9f, 0), {0.2f, 1}, {2.1f, 2}, {4, 2}, {5, 3}}) {
    StepFor(seconds);
    EXPECT_EQ(std::ranges::distance(spawner.Spawned()), count);
  }
  Items().back()->Object().DestroyNow();
  EXPECT_EQ(std::ranges::distance(spawner.Spawned()), 2);
  StepFor(1.1f);
  EXPECT_EQ(Items().size(), 3u);
}

TEST_F(ItemsTest, LootKeepsItsSharesFromMatchToMatchAndAvoidsWalls) {
  LootSpawner& spawner = *Load(R"({"components": [{"type": "LootSpawner", "_loots": [
      {"type": "GasItem", "item": "items/gas", "chance": 3}, {"type": "None", "chance": 1}]}]})")
                              .GetComponent<LootSpawner>();
  for (int match = 0; match < 3; ++match) {
    spawner.SetEnabled(false);
    spawner.SetEnabled(true);
  }
  TankRange::AddWall({0, 0.45f, 9}, {4, 0.9f, 1}, Layers::ShortWall);
  for (int kill = 0; kill < 200; ++kill) spawner.SpawnLoot(Vector3(0), kForward);
  EXPECT_NEAR(Items().size(), 150, 20);
  EXPECT_LT(glm::distance(Items()[0]->SpawnPosition(), Vector3(7, 0, 0)), 0.01f);

  spawner.ClearAll();
  for (const Vector3& side : {kRight, -kRight, -kForward})
    TankRange::AddWall(side * 5.f, Vector3(4));
  for (int kill = 0; kill < 20; ++kill) spawner.SpawnLoot(Vector3(0), kForward);
  Steps();
  EXPECT_THAT(Items(), testing::IsEmpty());
}

using MapLoaderTest = ShippedMatchTest;

TEST_F(MapLoaderTest, AShippedMapGetsItsComponents) {
  StartOffline("ConquestSaltpan");
  EXPECT_EQ(Service<Scenes>().Active().name, "saltpan");
  EXPECT_EQ(session.SpawnPoints().size(), 24u);
  EXPECT_EQ(session.GetAllSpawnedItems().size(), 2u);
  const MapInfo& info = *Utils::FindTypeTag<MapInfo>();
  EXPECT_EQ(info.MapSize(), Vector2(152));
  EXPECT_GT(info.ConquestRadius(), 5);
}

TEST_F(MapLoaderTest, ASceneThatFailsIsReported) {
  Service<Scenes>().Register("plain");
  const Def<MapSceneData> map = MakeDefinition<MapSceneData>("Broken");
  ASSERT_TRUE(ReadOwnFile(
      *map, R"({"_mapScene": "plain", "_hudScene": "missing", "_baseScene": "battle_base"})",
      "test"));
  MapLoader& loader = Add<MapLoader>(map);
  int failures = 0;
  loader.EventFailedLoadingScenes.Bind(&loader, [&] { ++failures; });
  Frames(50);
  EXPECT_EQ(failures, 1);
  EXPECT_FALSE(loader.IsScenesLoaded());
  EXPECT_FALSE(Service<Scenes>().IsLoaded("battle_base"));
}

}  // namespace
