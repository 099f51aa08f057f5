// The messages of a running battle. Each `FIELDS` line gives the order in which the fields are
// sent. A 16-bit "id" is a player's number in this battle.
#pragma once

#include "battle/records/battle_stats.h"
#include "battle/records/message_ids.h"
#include "battle/records/message_list.h"
#include "battle/tank/user_input.h"

namespace TankNetwork {

// An event of any type. The type decides which of the fields are used.
struct WorldEvent {
  enum class Type {
    TankKilled,
    TankShot,
    TankFired,
    PowerUpHit,
    SkillActivation,
    DronePowerUpHit,
    SpawnSpecialIntegralLoot,
    SpawnNormalIntegralLoot,
    TankSubWeaponShot,
    TankSubWeaponFired,
    FiredMissed,
  };

  Type type = Type::TankKilled;
  int16_t whoId = 0, targetId = 0;
  Vector3 hitPoint{0}, hitNormal{0};
  int16_t hitArea = 0;  // For a power-up's hit, this is the power-up's number.
  int32_t hitDamage = 0;
  bool active = false;
  UniqueId ammo, skillId;
  int32_t number = 0;
  FIELDS(type, whoId, targetId, hitPoint, hitNormal, hitArea, hitDamage, active, ammo, skillId,
         number)
};

struct KillEvent : WorldEvent {
  int16_t assistId = 0;
  int32_t assistScore = 0;
  bool firstKill = false, killCam = false;
  int32_t comboMultiplier = 0;  // The killer's kills in a row before this one.
  int32_t score = 0;
  bool dontRespawn = false;
  FIELDS_AND(WorldEvent, assistId, assistScore, firstKill, killCam, comboMultiplier, score,
             dontRespawn)
};

struct PlayerScore {
  static PlayerScore Of(const BattleProfile& profile);
  bool operator==(const PlayerScore&) const = default;

  int16_t playerId = 0;
  int32_t kills = 0, deaths = 0, score = 0, damageInflicted = 0, integral = 0;
  bool holdIntegralBuff = false;
  FIELDS(playerId, kills, deaths, score, damageInflicted, integral, holdIntegralBuff)
};

struct MatchResult {
  int32_t teamA = 0, teamB = 0;
  BattleStats stats;                            // Those of the receiving player.
  NetworkMessageList<PlayerScore> finalScores;  // The winner first.
  int32_t randomSeed = 0;
  FIELDS(teamA, teamB, stats, finalScores, randomSeed)
};

// A pick-up was collected.
struct PowerUpEvent {
  int16_t whoId = 0;
  MapItemType type = MapItemType::FixPackItem;
  int32_t integral = 0;
  FIELDS(whoId, type, integral)
};

struct PowerUpCardEvent {
  int16_t whoId = 0, powerUpSlot = 0;
  Vector3 position{0};
  UniqueId powerUpCardId;  // Left empty: the slot names the card.
  FIELDS(whoId, powerUpSlot, position, powerUpCardId)
};

struct PowerUpActivationResponse {
  int32_t slot = 0;
  bool activated = false;
  float time = 0;
  FIELDS(slot, activated, time)
};

struct PackPurchase {
  UniqueId userPublicId, packId;
  FIELDS(userPublicId, packId)
};

struct PackPurchaseResponse {
  bool purchased = false;
  UniqueId packId;
  FIELDS(purchased, packId)
};

struct RevengeRequest {
  UniqueId userPublicId;
  bool hasVip = false;
  FIELDS(userPublicId, hasVip)
};

struct RevengeResponse {
  bool purchased = false;
  int32_t revengeCount = 0, revengeCost = 0;
  FIELDS(purchased, revengeCount, revengeCost)
};

struct UserMessage {
  int16_t userId = 0;
  FIELDS(userId)
};

struct ChangeEquippedTankEvent {
  int16_t whoId = 0, index = 0;
  FIELDS(whoId, index)
};

// The points that the booster has just given to its holder.
struct UpdateSpecialIntegralEvent {
  int16_t whoId = 0;
  int32_t integral = 0;
  FIELDS(whoId, integral)
};

struct IntegralLootEvent {
  enum class Type { SpawnSpecialIntegralLoot, SpawnNormalIntegralLoot };

  Type type = Type::SpawnSpecialIntegralLoot;
  float countDown = 0;
  FIELDS(type, countDown)
};

// One of the quick chat's fixed phrases.
struct ChatMessage {
  int16_t senderId = 0, type = 0;
  FIELDS(senderId, type)
};

}  // namespace TankNetwork

struct NetworkRespwanCostMessage {
  UniqueId Data;     // The player's public id.
  int32_t Cost = 0;  // The price that the client says it has charged.
  FIELDS(Data, Cost)
};

struct NetworkChangeEquippedTankMessage {
  UniqueId Data;  // The player's public id.
  int16_t Index = 0;
  FIELDS(Data, Index)
};

struct NetworkUniqueIdMessage {
  UniqueId Data;
  FIELDS(Data)
};

struct NetworkStringMessage {
  std::string Data;
  FIELDS(Data)
};
