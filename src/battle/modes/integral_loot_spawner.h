#pragma once

#include <span>

#include "data/catalogue.h"
#include "data/competitions/integral_loot_data.h"
#include "engine/base/pending.h"
#include "engine/world/component.h"

// Strews the points of a points war over the map. It stands disabled in that mode's scenes; the
// side that runs the match enables it.
class IntegralLootSpawner : public Component {
 public:
  static const IntegralLootData& Data() { return *Catalogue::Current().integralLootData; }

  // What lies on the map: the booster or null, the regular pieces, and what wrecks have dropped.
  SceneObject* SpecialSpawned() const { return Pending("the points war's loot"), nullptr; }
  std::span<SceneObject* const> Spawned() const {
    return Pending("the points war's loot"), std::span<SceneObject* const>();
  }
  std::span<SceneObject* const> KillSpawned() const {
    return Pending("the points war's loot"), std::span<SceneObject* const>();
  }

  void SpawnLoot(Vector3 position, Vector3 direction, int points) {
    Pending("the points war's loot");
  }
  void SpawnSpecialLoot(Vector3 position, Vector3 direction, bool init) {
    Pending("the points war's loot");
  }
  void ClearAll() { Pending("the points war's loot"); }
  void ShowSpawnNormalEffect() { Pending("the points war's loot"); }
  void ShowSpawnSpecialEffect() { Pending("the points war's loot"); }
};
