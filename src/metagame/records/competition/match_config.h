// The settings of a match and its bots. Battles run by them, and the server names them in its
// records.
#pragma once

#include "metagame/records/record.h"

namespace TankNetwork {

// How the side that runs a match treats bots and lost connections.
struct MatchConfig {
  struct ConnectionConfig {
    std::string ToString() const;

    uint32_t disconnectionTimeout = 0;  // In milliseconds.
    FIELDS(disconnectionTimeout)
  };

  static MatchConfig Offline();
  std::string ToString() const;

  bool botsDisabled = false;
  // The exponent with which a bot's part levels are drawn: the maximum minus the tank's tier, but
  // at least the minimum.
  float botsUpgradesExpMax = 0, botsUpgradesExpMin = 0;
  float botsSkillChance = 0, botsDecalChance = 0, botsPatternChance = 0;
  float enhancedBotsChance = 0, botsNpcNameChance = 0;
  float botsMaxSpawnInterval = 0;
  float botsAmmoChance = 0;
  int botsAmmoMaxAmount = 0;
  bool isChampionship = false, isChallenge = false;
  bool shouldEquipDecal = false, shouldEquipPattern = false;
  int botsTier = 0;                                                  // 0 for any.
  std::string botsPatternList, botsDecalList, botsPowerUpCardsList;  // Ids, separated by commas.
  bool onlyChaffeeBots = false;
  bool reconnectionEnabled = false;
  float reconnectionTimeout = 0;  // In seconds; 0 for no limit.
  std::optional<ConnectionConfig> connection;
  FIELDS(botsDisabled, botsUpgradesExpMax, botsUpgradesExpMin, botsSkillChance, botsDecalChance,
         botsPatternChance, enhancedBotsChance, botsNpcNameChance, botsMaxSpawnInterval,
         botsAmmoChance, botsAmmoMaxAmount, isChampionship, isChallenge, shouldEquipPattern,
         shouldEquipDecal, botsTier, botsPatternList, botsDecalList, onlyChaffeeBots,
         botsPowerUpCardsList, reconnectionEnabled, reconnectionTimeout, connection)
};

// The bots of a commander's stage.
struct MatchBotConfig {
  struct BotTier {
    UniqueId minRank, maxRank;
    float minf = 0, maxf = 0;
    int tier = 0, weight = 0;
    FIELDS(minRank, maxRank, minf, maxf, tier, weight)
  };
  struct BotWeight {
    UniqueId id;
    int weight = 0;
    bool activity = false;  // This entry stands for any of the items of the current activity.
    int minlevel = 0, maxlevel = 0;
    FIELDS(id, weight, activity, minlevel, maxlevel)
  };
  struct BotCumstoms {
    std::vector<UniqueId> activity;
    std::vector<BotWeight> weight;
    FIELDS(activity, weight)
  };
  struct BotDecorate {
    BotCumstoms pattern, decal;
    std::vector<BotWeight> drone, commander;
    FIELDS(pattern, decal, drone, commander)
  };

  int stage = 0, tier = 0;
  std::string difficulty;
  std::vector<BotTier> botTier;
  BotDecorate decorate;
  FIELDS(stage, tier, difficulty, botTier, decorate)
};

}  // namespace TankNetwork
