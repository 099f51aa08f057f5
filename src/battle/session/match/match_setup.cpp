// Making tanks and starting a match, on a server and offline alike.
#include "battle/battle_random.h"
#include "battle/modes/capture_the_flag_controller.h"
#include "battle/modes/conquest_controller.h"
#include "battle/modes/game_status.h"
#include "battle/modes/integral_loot_spawner.h"
#include "battle/modes/player_stats_controller.h"
#include "battle/powerups/in_game_power_up_card_controller.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/records/battle_profile.h"
#include "battle/scene/items_spawner.h"
#include "battle/scene/loot_spawner.h"
#include "battle/session/server_logger.h"
#include "battle/session/tank_network_manager.h"
#include "battle/session/tank_spawn_point.h"
#include "battle/tank/tank_controller.h"
#include "core/random/random_picks.h"
#include "data/tanks/tank_item.h"
#include "engine/base/enum_names.h"

namespace {

constexpr float kFarAway = std::numeric_limits<float>::max();
// Enemies beyond this distance don't influence the choice of the spawn point.
constexpr float kEnemyReach = 25;
constexpr float kRoomOfATank = 8;

// How well a spawn point suits a tank. The greater value is the better one: the members are
// compared in their order. Tanks share a point if it belongs to their team or to none.
struct SpawnRoom {
  auto operator<=>(const SpawnRoom&) const = default;

  // False if an enemy of the point's team is near. A point that was used a moment ago counts as
  // free unless there is a tank that shares it.
  bool free = true;
  // No tank that shares the point stands on it.
  bool empty = true;
  // The distance to the nearest enemy.
  float safety = kEnemyReach;
  // The distance to the nearest tank that shares the point.
  float distance = kFarAway;
};

SpawnRoom RoomAround(const TankSpawnPoint& point, auto&& clients) {
  SpawnRoom room;
  for (const auto& client : clients) {
    const TankController& tank = *client->TankController;
    const float distance = glm::distance(point.Object().Position(), tank.Position());
    if (point.Team() == GameTeam::None || point.Team() == tank.Team()) {
      room.free &= !point.IsInUse();
      room.empty &= distance > kRoomOfATank;
      room.distance = std::min(room.distance, distance);
    } else if (tank.IsAlive() && distance < room.safety) {
      room.free = false;
      room.safety = distance;
    }
  }
  return room;
}

template <class T>
T* FindAndEnable() {
  T* found = World::Current().FindFirst<T>();
  if (found) found->SetEnabled(true);
  return found;
}

void ClearAndDisable(const auto& spawner) {
  if (!spawner) return;
  spawner->ClearAll();
  spawner->SetEnabled(false);
}

}  // namespace

TankNetworkManager::ClientPtr TankNetworkManager::Register(Client client) {
  const int16_t id = client.PlayerId();
  return _spawnedOnServer[id] = std::make_shared<Client>(std::move(client));
}

void TankNetworkManager::ForgetParticipants() {
  _spawnedOnServer.clear();
  _firstClient = nullptr;
  _announced.clear();
  _playerId.Reset();
  _worldEventMessageList.Clear();
  _matchStarted = _isMatchOver = false;
  _matchFirstBlood = true;
  ResetTeamScores();
}

void TankNetworkManager::CollectSpawnPoints() {
  const auto points = World::Current().FindAll<TankSpawnPoint>();
  _spawnPoints.assign(points.begin(), points.end());
}

SceneObject* TankNetworkManager::SelectSpawnPoint(GameTeam team, bool getFirstPoint) {
  // A team keeps to its own end of the map. On a map without one it uses the neutral points.
  const bool hasOwnEnd = IsTeams() && std::ranges::any_of(_spawnPoints, [team](const auto& point) {
                           return point && point->Team() == team;
                         });
  const bool shared = GameRules() && !hasOwnEnd;
  _spawnCandidates.clear();
  for (const Ref<TankSpawnPoint>& point : _spawnPoints) {
    if (point && (point->Team() == team || (shared && point->Team() == GameTeam::None)))
      _spawnCandidates.push_back(point.Get());
  }
  if (_spawnCandidates.empty()) return nullptr;
  if (!getFirstPoint) Utils::RandomizeItems(_spawnCandidates, BattleRandom::Current());

  TankSpawnPoint* best = _spawnCandidates.front();
  std::optional<SpawnRoom> bestRoom;
  for (TankSpawnPoint* point : _spawnCandidates) {
    const SpawnRoom room = RoomAround(*point, ValidClients());
    if (room > bestRoom) best = point, bestRoom = room;
  }
  return &best->Pick();
}

TankController* TankNetworkManager::InstantiateTank(ProfilePtr profile, bool getFirstPoint) {
  const std::shared_ptr<TankItem> item = profile->EquippedTank();
  const SceneObject* point = item ? SelectSpawnPoint(profile->Team(), getFirstPoint) : nullptr;
  if (!point) {
    Log::Error("Could not find {} to instantiate tank for player: {} (team {})",
               item ? "spawn point" : "equipped tank", profile->PublicId(),
               EnumName(profile->Team()));
    return nullptr;
  }
  TankController& tank =
      TankController::Create(*item->Data(), point->Position(), point->Rotation());
  tank.SetAssetId(item->TemplateAssetId().ToByteArray());
  Equip(tank, std::move(profile));
  tank.InitCommander();
  tank.AddSkill(tank.GetAllSkillDatas());
  tank.Reset();
  tank.TrySpawnCurrentDrone(false);
  return &tank;
}

void TankNetworkManager::Equip(TankController& tank, ProfilePtr profile) {
  tank.SetUserProfile(profile);
  if (!IsBountyWarMode()) tank.InitClanCardAttributes();
  tank.SetTank(profile->EquippedTank());
  tank.EventFired.Bind(this, &TankNetworkManager::TankFired);
  tank.EventSubWeaponFired.Bind(this, &TankNetworkManager::TankSubWeaponFired);
  tank.EventHitReceived.Bind(this, &TankNetworkManager::TankCheckKill);
  tank.InitAmmoSkills();
  tank.ClearSkill(SkillClassify::Tech);
}

void TankNetworkManager::InitMatch() {
  const World& world = World::Current();
  SpawnSceneObjects();  // Offline, nothing is sent.
  _gameStatus = world.FindFirst<GameStatus>();
  _gameStatus->SetupGame(*GameRules());

  _conquestArea = world.FindTag(Tags::ConquestController);
  if (IsMode(GameMode::Conquest)) world.FindFirst<ConquestController>()->InitServer();
  if (IsMode(GameMode::CaptureTheFlag)) world.FindFirst<CaptureTheFlagController>()->Activate();
  const bool ranksByLives = !GameRules()->CanResetEarly();
  _playerStatsController = ranksByLives ? world.FindFirst<PlayerStatsController>() : nullptr;
  if (_playerStatsController) _playerStatsController->Init();
  if (_offlineMode) _gameStatus->SimulateNetwork();

  _itemSpawner = FindAndEnable<ItemsSpawner>();
  _lootSpawner = FindAndEnable<LootSpawner>();
  _integralLootSpawner = IsIntegralWarMode() ? FindAndEnable<IntegralLootSpawner>() : nullptr;
  // A points war pays no coins, so there are none to be picked up.
  if (_integralLootSpawner && _lootSpawner) _lootSpawner->LeaveOut(MapItemType::SoftCurrencyItem);
  _isMatchOver = false;
  _matchStarted = _matchFirstBlood = true;
}

void TankNetworkManager::ClearSpawners() {
  ClearAndDisable(_itemSpawner);
  ClearAndDisable(_lootSpawner);
  ClearAndDisable(_integralLootSpawner);
  InGamePowerUpCardController::Current().ClearAll();
}

void TankNetworkManager::UpdateServerTeamScore(GameMode mode, GameTeam team, int score) {
  if (int* total = _teamScores.Find(team); total && IsMode(mode)) *total += score;
}

void TankNetworkManager::ResetTeamScores() { _teamScores = {{GameTeam::A, 0}, {GameTeam::B, 0}}; }
