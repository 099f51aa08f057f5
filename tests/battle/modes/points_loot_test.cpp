/*
 * Checks which loot lies on the map in a points war: when heaps appear and are refilled, where
 * pieces land, and what wrecks leave. The tests call the spawners directly or let their delays
 * pass, and then count the items of one type in the world. Delays and limits are read from the
 * spawner's own data, so the expected counts follow a change of the rules.
 */
#include "battle/modes/integral_loot_spawner.h"
#include "battle/scene/loot_spawner.h"
#include "engine/navigation/nav_mesh.h"
#include "support/battle/shipped_match_test.h"

namespace {

class PointsLootTest : public ShippedMatchTest {
 public:
  IntegralLootSpawner& Spawner() const { return *world.FindFirst<IntegralLootSpawner>(); }
  std::vector<Item*> Lying(MapItemType type = MapItemType::NormalIntegral) const {
    std::vector<Item*> items = world.FindAll<Item>();
    std::erase_if(items, [type](const Item* item) { return item->Type() != type; });
    return items;
  }
  const IntegralLootData& rules = IntegralLootSpawner::Data();
};

TEST_F(PointsLootTest, HeapsAreRefilledUpToTheirLimit) {
  StartRoom("PointsWarFrostdock").ForceState({.position = {70, 0, 70}});
  // The limit counts heaps, not pieces: 3 heaps of 5 would make 15.
  const size_t full = rules.NormalLootCountLimit() * rules.SingleSpawnNormalLootCount();
  StepFor(rules.SpawnNormalLootBattleStartDelay() - 0.1f);
  EXPECT_EQ(Lying().size(), 0u);
  StepFor(8);
  ASSERT_EQ(Lying().size(), full);

  // All of the first heap, and one piece of the second.
  for (SceneObject* piece :
       Spawner().Spawned() | std::views::take(rules.SingleSpawnNormalLootCount() + 1))
    piece->Destroy();
  StepFor(rules.SpawnNormalLootInterval() - 7);
  // The emptied heap comes back whole, but the second one still has pieces and so is not topped
  // up. That leaves exactly one missing.
  EXPECT_EQ(Lying().size(), full - 1);
  Spawner().ClearAll();
  Steps();
  EXPECT_EQ(Lying().size(), 0u);
}

TEST_F(PointsLootTest, WhatIsDroppedInACornerLiesApartAndCanBeReached) {
  StartRoom("PointsWarMillbrook");
  // Two lots of ten at the same spot, so pieces must also keep clear of those that lay there
  // before.
  for (int wreck = 0; wreck < 2; ++wreck) Spawner().SpawnLoot({72, 0, -72}, Vector3(0), 10);
  const std::vector<Item*> pieces = Lying();
  ASSERT_EQ(pieces.size(), 20u);
  for (const Item* piece : pieces) {
    // The nearest point of the navigation surface, with its height dropped, has to be the piece's
    // own place. `value` throws if no such point is found.
    EXPECT_LT(
        glm::distance(NavSurface::Current()->SamplePosition(piece->SpawnPosition(), 5).value() *
                          Vector3(1, 0, 1),
                      piece->SpawnPosition()),
        0.01f);
    for (const Item* other : pieces) {
      if (other != piece)
        EXPECT_GT(glm::distance(piece->SpawnPosition(), other->SpawnPosition()), 2.9f);
    }
  }

  for (int time = 0; time < 2; ++time) Spawner().SpawnSpecialLoot(Vector3(0), kForward, false);
  // While one special piece lies there, the second call adds none.
  EXPECT_EQ(Lying(MapItemType::SpecialIntegral).size(), 1u);
}

TEST_F(PointsLootTest, WrecksLeaveOnlyWhatThePointsWarPays) {
  StartRoom("PointsWarMillbrook");
  for (int wreck = 0; wreck < 100; ++wreck)
    world.FindFirst<LootSpawner>()->SpawnLoot(Vector3(0), kForward);
  EXPECT_EQ(Lying(MapItemType::SoftCurrencyItem).size(), 0u);
  EXPECT_GT(Lying(MapItemType::ScoreItem).size(), 0u);
}

TEST_F(PointsLootTest, OtherModesHaveNone) {
  StartRoom("FreeForAllMillbrook");
  // Waits past the moment at which a points war would have begun its first heaps.
  StepFor(rules.SpawnNormalLootBattleStartDelay() + 1);
  EXPECT_EQ(Lying().size(), 0u);
}

}  // namespace
