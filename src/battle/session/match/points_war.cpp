// The points war, the list of items that bots look for, and the price of a revenge.
#include "battle/modes/integral_loot_spawner.h"
#include "battle/scene/items_spawner.h"
#include "battle/scene/loot_spawner.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/tunables/user_local_profile_data.h"
#include "profile/profile.h"

using TankNetwork::IntegralLootEvent;
using TankNetwork::WorldEvent;

namespace {

// Copies the pointers only; the scene objects stay with their spawners.
void Append(std::vector<SceneObject*>& items, auto&& more) {
  std::ranges::copy(more, std::back_inserter(items));
}

}  // namespace

// Returns the points gained at once, which the tank has then already received. Only normal loot
// gives any. Special loot makes the tank the holder of the booster and returns 0, as do all other
// items and a battle without a loot spawner.
int TankNetworkManager::CollectedIntegralLoot(TankController& tank, MapItemType type) {
  if (!_integralLootSpawner) return 0;
  const IntegralLootData& rules = IntegralLootSpawner::Data();
  if (type == MapItemType::SpecialIntegral)
    tank.InitPossessIntegralBooster(true, rules.SpecialLootInterval(), rules.SpecialLootCount());
  if (type != MapItemType::NormalIntegral) return 0;
  tank.SetIntegral(tank.Integral() + rules.SingleNormalLootIntegral());
  return rules.SingleNormalLootIntegral();
}

// Possession is cleared before the loot is spawned, so a second call for the same tank drops
// nothing.
void TankNetworkManager::DropBooster(TankController& tank, Vector3 direction) {
  if (!tank.PossessIntegralBooster()) return;
  tank.InitPossessIntegralBooster(false, 0, 0);
  _integralLootSpawner->SpawnSpecialLoot(tank.Position(), direction, false);
}

// Online and offline build the same event. Offline there is nobody to send it to, so it goes
// straight to the handler.
void TankNetworkManager::SpawnSpecialIntegralLoot(Vector3 spawnPos, bool init, bool normalLoot) {
  const WorldEvent event{.type = normalLoot ? WorldEvent::Type::SpawnNormalIntegralLoot
                                            : WorldEvent::Type::SpawnSpecialIntegralLoot,
                         .hitPoint = spawnPos,
                         .active = init};
  if (_offlineMode)
    OnSpawnIntegralLoot(event);
  else
    SendToAll(TankNetworkEvents::ServerSpawnIntegralLoot, event);
}

void TankNetworkManager::BeginIntegralCountDown(float countDown, bool normalLoot) {
  const IntegralLootEvent event{normalLoot ? IntegralLootEvent::Type::SpawnNormalIntegralLoot
                                           : IntegralLootEvent::Type::SpawnSpecialIntegralLoot,
                                countDown};
  if (_offlineMode)
    OnBeginIntegralCountDown(event);
  else
    SendToAll(TankNetworkEvents::ServerBeginIntegralCountDown, event);
}

// Rewards the tanks that still hold the booster at the end. It doesn't take the booster from them,
// so it must run only once per match, or the points would be added again.
void TankNetworkManager::IntegralWarFinished(bool isServer) {
  if (!IsIntegralWarMode() || !(isServer || _offlineMode)) return;
  for (const ClientPtr& client : ValidClients()) {
    TankController& tank = *client->TankController;
    if (tank.PossessIntegralBooster())
      tank.SetIntegral(tank.Integral() + IntegralLootSpawner::Data().OverSpecialLootCount());
  }
}

// The result is a view of `_spawnedItems`, which each call clears and refills. Use it before the
// next call, and copy it to keep it longer. It is empty while a spawner is absent.
std::span<SceneObject* const> TankNetworkManager::GetAllSpawnedItems() {
  if (IsIntegralWarMode()) return GetIntegralWarAllSpawnedItems();
  if (!_itemSpawner || !_lootSpawner) return {};
  _spawnedItems.clear();
  Append(_spawnedItems, _itemSpawner->Spawned());
  Append(_spawnedItems, _lootSpawner->Spawned());
  return _spawnedItems;
}

// The booster, if one is lying on the field, comes first in the list, followed by the points loot
// and then the ordinary items. It shares its buffer with `GetAllSpawnedItems`.
std::span<SceneObject* const> TankNetworkManager::GetIntegralWarAllSpawnedItems() {
  if (!_itemSpawner || !_integralLootSpawner) return {};
  _spawnedItems.clear();
  if (SceneObject* booster = _integralLootSpawner->SpecialSpawned())
    _spawnedItems.push_back(booster);
  Append(_spawnedItems, _integralLootSpawner->Spawned());
  Append(_spawnedItems, _integralLootSpawner->KillSpawned());
  Append(_spawnedItems, _itemSpawner->Spawned());
  return _spawnedItems;
}

// A row whose `LimitArea` accepts the rank wins at once, even if a row for all ranks came before
// it. Otherwise the first row without a rank limit counts. If neither exists for this count, the
// price is 0.
int TankNetworkManager::GetRevengeCost(int revengeCount, const Def<RankData>& currentRank) {
  const std::vector<RevengeElement>& rows = User::Profile::Data().RevengePrice();
  if (rows.empty()) return 0;
  // Revenges beyond the table cost as much as its last step: if the highest `UseCount` is 3, the
  // fifth revenge is looked up as 3.
  const int count =
      std::min(revengeCount, std::ranges::max(rows, {}, &RevengeElement::UseCount).UseCount());
  std::optional<int> forAllRanks;
  for (const RevengeElement& row : rows) {
    if (row.UseCount() != count) continue;
    if (row.LimitArea(currentRank)) return row.Price();
    if (!row.HasRankLimit() && !forAllRanks) forAllRanks = row.Price();
  }
  return forAllRanks.value_or(0);
}

Def<PowerUpCardData> TankNetworkManager::VerifyRevengeCard(UniqueId cardId) {
  const Def<PowerUpCardData>& shield = Catalogue::Current().revengeShieldData;
  return IdOf(shield) == cardId ? shield : nullptr;
}

// Index 0 and 1 have their own tanks and every other index shares the third. Nothing is added if
// the tank isn't found.
void TankNetworkManager::AddFixedBotTank(int index, std::vector<Def<TankData>>& possibleSpawns) {
  if (const auto tank = Tanks().Get(index == 0 ? chaffeeId : index == 1 ? is7TankId : t26TankId))
    possibleSpawns.push_back(tank);
}
