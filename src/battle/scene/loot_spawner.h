#pragma once

#include <ranges>
#include <vector>

#include "battle/layers.h"
#include "battle/scene/item.h"
#include "engine/storage/asset.h"
#include "engine/storage/object_template.h"
#include "engine/world/component.h"

// Drops an item beside a tank that was destroyed.
class LootSpawner final : public Component {
 public:
  static constexpr int CollidingMask = Layers::StopsLoot;

  struct Loot {
    MapItemType type = MapItemType::None;  // `None` stands for kills that leave nothing.
    Asset<ObjectTemplate> item;
    float chance = 0;
    FIELDS(type, item, chance)
  };

  // From now on, a wreck that would have left an item of this type leaves nothing. The chances of
  // the other types stay the same.
  void LeaveOut(MapItemType type);
  // `direction` points from the wreck to its killer.
  void SpawnLoot(Vector3 deathPoint, Vector3 direction);
  // The items that nobody has picked up yet, as `SceneObject*`.
  auto Spawned() const {
    return _spawned |
           std::views::filter([](const Ref<Item>& item) { return item && !item->Collided(); }) |
           std::views::transform([](const Ref<Item>& item) { return &item->Object(); });
  }
  void ClearAll();

 private:
  const Loot& ChooseLoot() const;

  std::vector<Loot> _loots;
  std::vector<Ref<Item>> _spawned;
  FIELDS(_loots)
};
