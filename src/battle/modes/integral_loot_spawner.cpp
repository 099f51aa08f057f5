/*
 * Compares a timer, advanced in each physics step, with two due times: that of the heaps, which is
 * renewed at each refill, and that of the booster, which comes down by parachute once per
 * enabling. Heaps fall on points that hold no remaining piece of an earlier heap. Drops from
 * wrecks and a lost booster enter through `SpawnLoot` and `SpawnSpecialLoot`. The three stores of
 * pieces are read together whenever new loot is strewn, so that it keeps clear of what is there
 * already.
 */
#include "battle/modes/integral_loot_spawner.h"

#include "battle/battle_random.h"
#include "battle/modes/loot_places.h"
#include "battle/scene/map_markers.h"
#include "battle/session/tank_network_manager.h"
#include "core/random/random_picks.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(IntegralLootSpawner);

namespace {

using Loot = IntegralLootSpawner::Loot;

constexpr float kWarningSeconds = 5, kEffectSeconds = 5;

// An entry whose template has no `Item` counts as missing. Callers rely on this: once they have a
// template, they dereference `Item::Of` without a test.
Asset<ObjectTemplate> TemplateOf(const std::vector<Loot>& loots, MapItemType type) {
  const auto loot = std::ranges::find(loots, type, &Loot::type);
  return loot != loots.end() && Item::Of(loot->item) ? loot->item : nullptr;
}

}  // namespace

void IntegralLootSpawner::UsePoints(const SceneObject* normal, const SceneObject* special) {
  FillWithMarkers(_spawnNormalPoints, normal);
  FillWithMarkers(_spawnSpecialPoints, special);
}

// Resets the timers, since a room plays one match after another in the same scene.
void IntegralLootSpawner::OnEnabled() {
  _timer = 0;
  _nextSpawnNormalLootTime = Data().SpawnNormalLootBattleStartDelay();
  _nextSpawnSpecialLootTime = Data().SpecialLootBattleStartDelay();
  // While this is false, `Announce` starts no countdown for heaps, so the first heaps of a match
  // fall unannounced.
  _initializeNormalLoot = false;
  _needUpdateSpawnNormalCountDown = _needUpdateSpawnSpecialCountDown = true;
}

void IntegralLootSpawner::OnPhysics() {
  // Must come before the spawning, which moves the due times ahead. In the other order, a booster
  // with a delay of 0 would never get its countdown.
  Announce();
  if (_timer >= _nextSpawnNormalLootTime) Refill();
  if (_timer >= _nextSpawnSpecialLootTime) {
    // The timer never gets this far, so the booster is not due again until `OnEnabled`. It is set
    // before the draw, so an empty list of points is not tried again in each step.
    _nextSpawnSpecialLootTime = std::numeric_limits<float>::max();
    if (const auto point = RandomElementUsing(_spawnSpecialPoints, BattleRandom::Current()))
      SpawnSpecialLoot(point->Position(), kForward, true);
  }
  _timer += Clock::kPhysicsStep;
}

// Starts at most one of the two countdowns in a step; the other follows in the next.
void IntegralLootSpawner::Announce() {
  const auto announce = [this](bool& needed, float time, bool normal) {
    // With a due time of 30, the countdown starts in the first step at which the timer has reached
    // 25, and carries the time that is really left. A due time under 5 is announced at once with
    // its shorter rest.
    if (!needed || time - _timer > kWarningSeconds) return false;
    needed = false;
    Session().BeginIntegralCountDown(time - _timer, normal);
    return true;
  };
  if (announce(_needUpdateSpawnSpecialCountDown, _nextSpawnSpecialLootTime, false)) return;
  if (_initializeNormalLoot)
    announce(_needUpdateSpawnNormalCountDown, _nextSpawnNormalLootTime, true);
}

void IntegralLootSpawner::Refill() {
  // Renewed before the template is looked up, so that a missing template costs one look per
  // interval and not one per step.
  _nextSpawnNormalLootTime = _timer + Data().SpawnNormalLootInterval();
  _needUpdateSpawnNormalCountDown = true;
  const auto loot = TemplateOf(_spawnLoots, MapItemType::NormalIntegral);
  if (!loot) return;

  // Collected pieces must go first, or they would keep their point occupied. A single piece that
  // still lies there is enough to block it.
  CleanUp();
  const auto isOccupied = [this](const Ref<SceneObject>& point) {
    return std::ranges::count(_spawned, point, &Piece::point) > 0;
  };
  std::vector<Ref<SceneObject>> free = _spawnNormalPoints;
  const int occupied = static_cast<int>(std::erase_if(free, isOccupied));
  Utils::RandomizeItems(free, BattleRandom::Current());
  // With a limit of 6 and 4 occupied points, at most 2 heaps are added. The clamp matters because
  // `take` must not get a negative count.
  for (const Ref<SceneObject>& point :
       free | std::views::take(std::max(Data().NormalLootCountLimit() - occupied, 0))) {
    for (const Ref<Item>& item : Strew(*Item::Of(loot), Data().SingleSpawnNormalLootCount(),
                                       point->Position(), point->Forward(), true))
      _spawned.push_back({item, point});
  }
  // `exchange` yields the old value, so the first refill only sets the flag, and the session is
  // called from the second one on.
  if (std::exchange(_initializeNormalLoot, true))
    Session().SpawnSpecialIntegralLoot(Vector3(0), false, true);
}

void IntegralLootSpawner::SpawnLoot(Vector3 position, Vector3 direction, int points) {
  // If one piece is worth 10, then 27 points give 3 pieces, and 4 points give none.
  const int pieces = RoundToInt(static_cast<float>(points) /
                                static_cast<float>(Data().SingleNormalLootIntegral()));
  const auto loot = TemplateOf(_killSpawnLoots, MapItemType::NormalIntegral);
  if (pieces < 1 || !loot) return;
  CleanUp();
  for (const Ref<Item>& item : Strew(*Item::Of(loot), pieces, position, direction, false))
    _killSpawned.push_back({item});
}

void IntegralLootSpawner::SpawnSpecialLoot(Vector3 position, Vector3 direction, bool init) {
  const auto loot = TemplateOf(init ? _spawnLoots : _killSpawnLoots, MapItemType::SpecialIntegral);
  if (_specialSpawned.IsThere() || !loot) return;
  Item& original = *Item::Of(loot);
  if (init) {
    _specialSpawned = {
        &original.Drop(Item::SpawnType::ParachuteDrop, position + original.Offset())};
  } else {
    const auto placed = Strew(original, 1, position, direction, false);
    // No reachable place was found, so there is no booster, and the session is not told of one.
    if (placed.empty()) return;
    _specialSpawned = {placed.front()};
    // The piece may lie away from the requested position, and the session must get the place where
    // it really is.
    position = placed.front()->SpawnPosition();
  }
  Session().SpawnSpecialIntegralLoot(position, init, false);
}

std::vector<Ref<Item>> IntegralLootSpawner::Strew(Item& original, int count, Vector3 centre,
                                                  Vector3 direction, bool parachute) {
  std::vector<Ref<Item>> pieces;
  // The taken places are read once, before the first drop. Pieces of the same call stay apart
  // because each place is handed out only once. If the places run out, the result is shorter than
  // `count`.
  LootPlaces places(Data(), centre, direction, TakenPlaces());
  for (int index = 0; index < count; ++index) {
    const std::optional<Vector3> place = places.Take();
    if (!place) break;
    // Each parachute opens a little higher than the one before.
    const Vector3 above = original.Offset() + kUp * static_cast<float>(index);
    pieces.emplace_back(parachute ? &original.Drop(Item::SpawnType::ParachuteDrop, *place + above)
                                  : &original.Drop(Item::SpawnType::TankDestructionDrop, *place));
  }
  return pieces;
}

std::vector<Vector3> IntegralLootSpawner::TakenPlaces() const {
  std::vector<Vector3> places;
  const auto add = [&](const Piece& piece) {
    // Pieces still in the air count too, so nothing is strewn where one is about to land.
    if (piece.IsThere()) places.push_back(piece.item->SpawnPosition());
  };
  add(_specialSpawned);
  std::ranges::for_each(_spawned, add);
  std::ranges::for_each(_killSpawned, add);
  return places;
}

SceneObject* IntegralLootSpawner::SpecialSpawned() const {
  return _specialSpawned.HasLanded() ? _specialSpawned.Object() : nullptr;
}

void IntegralLootSpawner::CleanUp() {
  std::erase_if(_spawned, std::not_fn(&Piece::IsThere));
  std::erase_if(_killSpawned, std::not_fn(&Piece::IsThere));
}

void IntegralLootSpawner::ClearAll() {
  const auto destroy = [](const Piece& piece) {
    // Tests only that the item exists, not `IsThere`, so that an item which has collided but is
    // not gone yet is destroyed as well.
    if (piece.item) piece.Object()->Destroy();
  };
  destroy(std::exchange(_specialSpawned, {}));
  std::ranges::for_each(std::exchange(_spawned, {}), destroy);
  std::ranges::for_each(std::exchange(_killSpawned, {}), destroy);
}

void IntegralLootSpawner::ShowEffect(const Asset<ObjectTemplate>& effect) const {
  if (const auto original = effect.Get())
    Instantiate(original->Root(), _spawnEffectPoint.Get()).Destroy(kEffectSeconds);
}

std::optional<int> IntegralLootSpawner::BoosterBonus() {
  if (!World::Current().FindFirst<IntegralLootSpawner>()) return std::nullopt;
  return Data().OverSpecialLootCount();
}
