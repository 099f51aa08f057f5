/*
 * Runs one timer for each configured kind and drops a copy on a random free point when the timer,
 * a percentage draw and the limits allow it. _spawned ties each drop to its point. The limits and
 * the choice of point both rely on that list, so Spawn first removes the drops that were picked up
 * or destroyed.
 */
#include "battle/scene/items_spawner.h"

#include "battle/battle_random.h"
#include "battle/scene/map_markers.h"
#include "battle/session/tank_network_manager.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ItemsSpawner);

bool ItemsSpawner::Drop::IsThere() const { return point && item && !item->Collided(); }

void ItemsSpawner::UsePoints(const SceneObject* online, const SceneObject* offline) {
  FillWithMarkers(_spawnPoints, online);
  FillWithMarkers(_spawnOfflinePoints, offline);
}

void ItemsSpawner::OnEnabled() {
  _spawned.clear();
  for (SpecificSpawner& spawner : _spawners) {
    // Sets the timer so that the first try comes after the delay: with a period of 30 and a delay
    // of 10 it starts at 20.
    spawner.currentTime = spawner.spawnSeconds - spawner.startSpawningDelay;
    const bool isBoost = spawner.type == MapItemType::DamagePowerUpItem ||
                         spawner.type == MapItemType::FireRatePowerUpItem;
    if (isBoost && Session().OfflineMode()) {
      Spawn(spawner, true);
      // Replaces the delayed start: after the immediate try, the next one waits a full period.
      spawner.currentTime = 0;
    }
  }
}

void ItemsSpawner::OnPhysics() {
  for (SpecificSpawner& spawner : _spawners) {
    spawner.currentTime += Clock::kPhysicsStep;
    if (spawner.currentTime <= spawner.spawnSeconds) continue;
    spawner.currentTime = 0;
    // With 25 percent, a draw of 24 drops an item and a draw of 25 does not. The timer is already
    // back at 0, so a failed draw costs a whole period.
    if (BattleRandom::Current().Range(0, 100) < spawner.spawnPercentage) Spawn(spawner, false);
  }
}

void ItemsSpawner::Spawn(const SpecificSpawner& spawner, bool offlinePoints) {
  std::erase_if(_spawned, std::not_fn(&Drop::IsThere));
  if (std::ssize(_spawned) >= _maxSpawned || _spawned.size() >= _spawnPoints.size() ||
      std::ranges::count(_spawned, spawner.type, &Drop::type) >= spawner.maxActiveSimultaneous)
    return;

  // Without offline points the usual ones serve, and then the offset is added too, so the item
  // starts above its point.
  offlinePoints &= !_spawnOfflinePoints.empty();
  SceneObject* point = ChooseFreePoint(offlinePoints ? _spawnOfflinePoints : _spawnPoints);
  if (!point) return;
  Item* original = Item::Of(spawner.pack);
  if (!original) return;

  const Vector3 position = point->Position() + (offlinePoints ? Vector3(0) : original->Offset());
  Item& item = original->Drop(Item::SpawnType::ParachuteDrop, position, point->Rotation());
  _spawned.push_back({point, &item, spawner.type});
}

SceneObject* ItemsSpawner::ChooseFreePoint(const std::vector<Ref<SceneObject>>& points) const {
  auto free = points | std::views::filter([this](const Ref<SceneObject>& point) {
                return point && !std::ranges::count(_spawned, point, &Drop::point);
              });
  const int count = static_cast<int>(std::ranges::distance(free));
  return count == 0 ? nullptr
                    : std::next(free.begin(), BattleRandom::Current().Range(0, count))->Get();
}

void ItemsSpawner::ClearAll() {
  // Empties the member list first, so nothing that happens during the destruction can change the
  // list being walked.
  for (const Drop& drop : std::exchange(_spawned, {})) {
    if (drop.item) drop.item->Object().Destroy();
  }
}
