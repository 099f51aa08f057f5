#pragma once

#include "core/types/game_team.h"
#include "metagame/records/record.h"
#include "metagame/records/user/user_profile.h"

namespace HandlerResponses {

struct RoomConnectionConfig {
  uint32_t disconnectionTimeout = 0;
  FIELDS(disconnectionTimeout)
};

struct RoomConfig {
  using ConnectionConfig = RoomConnectionConfig;

  bool botsDisabled = false;
  float botsUpgradesExpMax = 0, botsUpgradesExpMin = 0, botsSkillChance = 0, botsDecalChance = 0;
  float botsPatternChance = 0, enhancedBotsChance = 0, botsNpcNameChance = 0;
  float botsMaxSpawnInterval = 0, botsAmmoChance = 0;
  int botsAmmoMaxAmount = 0;
  bool isChampionship = false, isChallenge = false, shouldEquipPattern = false;
  bool shouldEquipDecal = false;
  int botsTier = 0;
  std::string botsPatternList, botsDecalList;
  bool onlyChaffeeBots = false;
  std::string botsPowerUpCardsList;
  bool reconnectionEnabled = false;
  float reconnectionTimeout = 0;
  RoomConnectionConfig connection;
  FIELDS(botsDisabled, botsUpgradesExpMax, botsUpgradesExpMin, botsSkillChance, botsDecalChance,
         botsPatternChance, enhancedBotsChance, botsNpcNameChance, botsMaxSpawnInterval,
         botsAmmoChance, botsAmmoMaxAmount, isChampionship, isChallenge, shouldEquipPattern,
         shouldEquipDecal, botsTier, botsPatternList, botsDecalList, onlyChaffeeBots,
         botsPowerUpCardsList, reconnectionEnabled, reconnectionTimeout, connection)
};

struct RoomBotTier {
  UniqueId minRank, maxRank;
  float minf = 0, maxf = 0;
  int tier = 0, weight = 0;
  FIELDS(minRank, maxRank, minf, maxf, tier, weight)
};

struct RoomBotWeight {
  UniqueId id;
  int weight = 0;
  bool activity = false;
  int minlevel = 0, maxlevel = 0;
  FIELDS(id, weight, activity, minlevel, maxlevel)
};

struct RoomBotCustoms {
  std::vector<UniqueId> activity;
  std::vector<RoomBotWeight> weight;
  FIELDS(activity, weight)
};

struct RoomBotDecorate {
  RoomBotCustoms pattern, decal;
  std::vector<RoomBotWeight> drone, commander;
  FIELDS(pattern, decal, drone, commander)
};

struct RoomBotConfig {
  using BotTier = RoomBotTier;
  using BotDecorate = RoomBotDecorate;
  using BotCumstoms = RoomBotCustoms;
  using BotWeight = RoomBotWeight;

  int stage = 0, tier = 0;
  std::string difficulty;
  std::vector<RoomBotTier> botTier;
  RoomBotDecorate decorate;
  FIELDS(stage, tier, difficulty, botTier, decorate)
};

struct RoomInfo {
  UniqueId mapId, modeId;
  RoomConfig config;
  RoomBotConfig botInfo;
  FIELDS(mapId, modeId, config, botInfo)
};

// A player who enters a room, with the room's configuration.
struct PlayerJoined {
  using Info = RoomInfo;
  using Config = RoomConfig;
  using BotConfig = RoomBotConfig;

  bool isAuthorized = false;
  GameTeam team = GameTeam::A;
  UserProfile user;
  RoomInfo info;
  FIELDS(isAuthorized, team, user, info)
};

}  // namespace HandlerResponses
