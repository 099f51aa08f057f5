#pragma once

#include <ranges>
#include <vector>

#include "battle/scene/item.h"
#include "data/catalogue.h"
#include "data/competitions/integral_loot_data.h"

// Strews the points of a points war over the map: heaps by parachute at an interval, the booster
// once, and what wrecks drop. It stands in the scene disabled; the side that runs the match enables
// it.
class IntegralLootSpawner final : public Component {
  struct Piece {
    bool IsThere() const { return item && !item->Collided(); }
    bool HasLanded() const { return IsThere() && item->HasLanded(); }
    SceneObject* Object() const { return &item->Object(); }

    Ref<Item> item;
    Ref<SceneObject> point;  // The centre of its heap.
  };

  static auto Landed(const std::vector<Piece>& pieces) {
    return pieces | std::views::filter(&Piece::HasLanded) | std::views::transform(&Piece::Object);
  }

 public:
  struct Loot {
    MapItemType type = MapItemType::None;
    Asset<ObjectTemplate> item;
    FIELDS(type, item)
  };

  static const IntegralLootData& Data() { return *Catalogue::Current().integralLootData; }
  // The extra points that the booster's holder gets at the end of the match; none in a scene
  // without a spawner.
  static std::optional<int> BoosterBonus();

  // If the scene has listed no points, the children of these objects are used.
  void UsePoints(const SceneObject* normal, const SceneObject* special);

  // What has landed and can be picked up, as `SceneObject*`: the booster or null, the pieces of the
  // heaps, and what wrecks have dropped.
  SceneObject* SpecialSpawned() const;
  auto Spawned() const { return Landed(_spawned); }
  auto KillSpawned() const { return Landed(_killSpawned); }

  void SpawnLoot(Vector3 position, Vector3 direction, int points);
  // The booster: with `init` it comes down by parachute, else it appears beside the tank that has
  // lost it. There is never more than one.
  void SpawnSpecialLoot(Vector3 position, Vector3 direction, bool init);
  void ClearAll();

  void ShowSpawnNormalEffect() { ShowEffect(_spawnNormalEffect); }
  void ShowSpawnSpecialEffect() { ShowEffect(_spawnSpecialEffect); }

 private:
  void OnEnabled() override;
  void OnPhysics() override;

  void Announce();
  void Refill();
  // Without `parachute` the pieces hop out of the ground.
  std::vector<Ref<Item>> Strew(Item& original, int count, Vector3 centre, Vector3 direction,
                               bool parachute);
  std::vector<Vector3> TakenPlaces() const;
  void CleanUp();
  void ShowEffect(const Asset<ObjectTemplate>& effect) const;

  Ref<SceneObject> _spawnEffectPoint;
  Asset<ObjectTemplate> _spawnNormalEffect, _spawnSpecialEffect;
  std::vector<Ref<SceneObject>> _spawnNormalPoints, _spawnSpecialPoints;
  std::vector<Loot> _spawnLoots, _killSpawnLoots;

  std::vector<Piece> _spawned, _killSpawned;
  Piece _specialSpawned;
  float _timer = 0, _nextSpawnNormalLootTime = 0, _nextSpawnSpecialLootTime = 0;
  bool _initializeNormalLoot = false;
  bool _needUpdateSpawnNormalCountDown = true, _needUpdateSpawnSpecialCountDown = true;
  FIELDS(_spawnEffectPoint, _spawnNormalEffect, _spawnSpecialEffect, _spawnNormalPoints,
         _spawnSpecialPoints, _spawnLoots, _killSpawnLoots)
};
