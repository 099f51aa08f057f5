#pragma once

#include <ranges>
#include <vector>

#include "battle/scene/item.h"
#include "engine/storage/asset.h"
#include "engine/storage/object_template.h"
#include "engine/world/component.h"

// Drops items by parachute on the map's points, each kind by a timer of its own. It stands in the
// scene disabled; the side that runs the match enables it.
class ItemsSpawner final : public Component {
 public:
  struct SpecificSpawner {
    MapItemType type = MapItemType::None;
    Asset<ObjectTemplate> pack;
    float startSpawningDelay = 0, spawnSeconds = 0;
    int maxActiveSimultaneous = 0, spawnPercentage = 0;
    float currentTime = 0;
    FIELDS(type, pack, startSpawningDelay, spawnSeconds, maxActiveSimultaneous, spawnPercentage)
  };

  // The points that hold an item, as `SceneObject*`.
  auto Spawned() const {
    return _spawned | std::views::filter(&Drop::IsThere) |
           std::views::transform([](const Drop& drop) { return drop.point.Get(); });
  }
  void ClearAll();
  // If the scene has listed no points, the children of these objects are used.
  void UsePoints(const SceneObject* online, const SceneObject* offline);

 private:
  struct Drop {
    bool IsThere() const;

    Ref<SceneObject> point;
    Ref<Item> item;
    MapItemType type;
  };

  void OnEnabled() override;
  void OnPhysics() override;

  void Spawn(const SpecificSpawner& spawner, bool offlinePoints);
  SceneObject* ChooseFreePoint(const std::vector<Ref<SceneObject>>& points) const;

  int _maxSpawned = 0;
  std::vector<SpecificSpawner> _spawners;
  std::vector<Ref<SceneObject>> _spawnPoints, _spawnOfflinePoints;
  std::vector<Drop> _spawned;
  FIELDS(_maxSpawned, _spawners, _spawnPoints, _spawnOfflinePoints)
};
