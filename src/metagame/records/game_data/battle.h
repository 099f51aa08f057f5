// The section "battle".
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/common/json_override.h"
#include "metagame/records/game_data/battle_rules.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

struct Reward {
  int hard = 0, soft = 0;
  FIELDS(hard, soft)
};

struct EndBattleRewards {
  Reward win, lose;
  FIELDS(win, lose)
};

struct Mode {
  int hardCurrency = 0, energyCost = 0;
  UniqueId levelUnlocked, tournament;
  int battleTimeSeconds = 0, waitTimeSeconds = 0;
  // None and an empty list are different values, so test the optional before reading the maps.
  std::optional<std::vector<UniqueId>> possibleMaps;
  FIELDS(hardCurrency, energyCost, levelUnlocked, tournament, battleTimeSeconds, waitTimeSeconds,
         possibleMaps)
};

struct Map {
  UniqueId levelUnlocked;
  FIELDS(levelUnlocked)
};

// The rewards are spread over separate fields, where PlayerLevel gathers them in one annex. The
// chests are given as text, not as a UniqueId.
struct Rank {
  std::string name, abbreviation;
  int scoreNeeded = 0, hardCurrency = 0, softCurrency = 0, globalTechReward = 0;
  bool fullEnergyReward = false;
  std::string chestsRewards;
  FIELDS(name, abbreviation, scoreNeeded, hardCurrency, softCurrency, globalTechReward,
         fullEnergyReward, chestsRewards)
};

// The reward is optional, so a level may bring nothing; test it before handing anything out.
struct PlayerLevel {
  std::string name;
  int level = 0, battlesNeeded = 0;
  std::optional<Email::Annex> reward;
  FIELDS(name, level, battlesNeeded, reward)
};

// Winning and losing have separate fields, so a lost battle can earn something too.
struct League {
  std::string name;
  int level = 0, rewardWin = 0, rewardLose = 0, rewardDropSoft = 0, rewardDropHard = 0;
  int rewardDropGas = 0, rewardDropScore = 0, techPointsLose = 0, techPointWin = 0;
  int maxClanHelpRewardPerDay = 0, clanHelpReward = 0, levelScore = 0;
  FIELDS(name, level, rewardWin, rewardLose, rewardDropSoft, rewardDropHard, rewardDropGas,
         rewardDropScore, techPointsLose, techPointWin, maxClanHelpRewardPerDay, clanHelpReward,
         levelScore)
};

// Modes, maps, ranks, levels and leagues are kept by id, and other fields point to them by id, as
// rankFreeRevive does to a rank. Nothing here checks that such an id exists, so a lookup must
// allow for an unknown one.
struct Battle {
  EndBattleRewards rewards;
  IdMap<Mode> gameModes;
  IdMap<Map> gameMaps;
  IdMap<Rank> ranks;
  IdMap<PlayerLevel> playerLevels;
  IdMap<League> leagues;
  // Kept as overrides in JSON, not as records with named fields, so a change to a skill or to ammo
  // does not touch FIELDS here.
  IdMap<JsonOverride> skills, ammo;
  // A key leads to a list of annexes, so a single reward is found by its key and its place in the
  // list.
  TextMap<std::vector<Email::Annex>> teamTiers;
  // This rule set, the revenge prices and the bot tiers are optional, so data without them can be
  // told from data that has them empty.
  std::optional<Addition> addition;
  UniqueId rankFreeRevive, rankDoubleScore;
  int getNewPalyerChestLetTotalBattles = 0;
  std::optional<std::vector<RevengeElement>> revengePrice;
  std::optional<std::vector<BotTierRankArea>> botTierRankArea;
  FIELDS(rewards, gameModes, gameMaps, ranks, playerLevels, leagues, skills, ammo, teamTiers,
         addition, rankFreeRevive, rankDoubleScore, getNewPalyerChestLetTotalBattles, revengePrice,
         botTierRankArea)
};

}  // namespace HandlerResponses::Metagame
