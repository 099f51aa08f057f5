/*
 * Picks a loot entry by weighted chance and drops its item beside a wreck, in a direction where no
 * wall is close. SpawnLoot leaves nothing when the list is empty, the chosen entry is None, no
 * direction is free or the template has no item. LeaveOut changes only an entry's type, so its
 * chance still counts in ChooseLoot.
 */
#include "battle/scene/loot_spawner.h"

#include "battle/battle_random.h"
#include "battle/tank/tank_motion.h"
#include "engine/physics/physics.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(LootSpawner);

namespace {

// Walls are searched at this height, which is low enough to find a garden wall.
constexpr float kLootDistance = 7, kClearance = 10, kLookHeight = 0.5f;

std::optional<Vector3> SafeDirection(Vector3 from, Vector3 wished) {
  // Tries the wished direction first, then quarter turns from it. The ray checks 10 ahead, while a
  // unit direction puts the loot 7 away, which leaves 3 to spare.
  for (const float turn : {0, 90, 180, 270}) {
    const Vector3 direction = Yaw(turn) * wished;
    if (!Service<Physics>().Raycast(from + kUp * kLookHeight, direction, kClearance,
                                    LootSpawner::CollidingMask))
      return direction;
  }
  return std::nullopt;
}

}  // namespace

void LootSpawner::LeaveOut(MapItemType type) {
  for (Loot& loot : _loots) {
    if (loot.type == type) loot.type = MapItemType::None;
  }
}

void LootSpawner::SpawnLoot(Vector3 deathPoint, Vector3 direction) {
  if (_loots.empty()) return;
  const Loot& loot = ChooseLoot();
  if (loot.type == MapItemType::None) return;
  // A tank that has killed itself gives no direction.
  const auto safe = SafeDirection(deathPoint, direction == Vector3(0) ? kForward : direction);
  if (!safe) return;

  if (Item* original = Item::Of(loot.item)) {
    // Forgets items that are gone, so the list does not grow with every kill.
    std::erase(_spawned, Ref<Item>());
    _spawned.emplace_back(
        &original->Drop(Item::SpawnType::TankDestructionDrop, deathPoint + kLootDistance * *safe));
  }
}

const LootSpawner::Loot& LootSpawner::ChooseLoot() const {
  float total = 0;
  for (const Loot& loot : _loots) total += loot.chance;
  const float draw = BattleRandom::Current().Range(0.f, total);
  // With chances of 1 and 3 the running sums are 1 and 4, so a draw of 0.8 takes the first entry
  // and 2.5 the second.
  for (float sum = 0; const Loot& loot : _loots) {
    if ((sum += loot.chance) >= draw) return loot;
  }
  return _loots.front();
}

void LootSpawner::ClearAll() {
  for (const Ref<Item>& item : std::exchange(_spawned, {})) {
    if (item) item->Object().Destroy();
  }
}
