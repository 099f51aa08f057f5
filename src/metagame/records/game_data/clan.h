// The sections "clan", "clanRecruit" and "clanWars".
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/common/item_amount.h"
#include "metagame/records/game_data/clan_palace.h"
#include "metagame/records/game_data/clan_store.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

// Holds its own name as text, so a record taken out of Clan::types still tells its kind.
struct ClanType {
  std::string clanType;
  bool allowApplication = false, autoJoin = false;
  FIELDS(clanType, allowApplication, autoJoin)
};

// One number for each role. They start at 0 alike, so the ranking of the roles comes from the data
// and not from the order of the fields.
struct Levels {
  int Member = 0, SeniorMember = 0, Advisor = 0, ViceCommander = 0, Commander = 0;
  FIELDS(Member, SeniorMember, Advisor, ViceCommander, Commander)
};

// Adds a step to the path: a role's number is reached as membership.levels.Member.
struct Membership {
  Levels levels;
  FIELDS(levels)
};

struct ClanLevel {
  int level = 0, needScore = 0;
  FIELDS(level, needScore)
};

// The currencies and points are plain amounts, while ammo comes as a list, since several kinds may
// be given at once.
struct ClanChestLevelReward {
  int techTreePoints = 0, hardCurrency = 0, softCurrency = 0;
  std::vector<ItemAmount> ammos;
  FIELDS(techTreePoints, hardCurrency, softCurrency, ammos)
};

// The level of the chest and the level that the clan needs are separate numbers and need not be
// equal. Coupons are given by id, outside the rewards.
struct ClanChestLevel {
  using Ammo = ItemAmount;
  using Reward = ClanChestLevelReward;

  int chestLevel = 0, needClanLevel = 0, chestScore = 0;
  std::vector<UniqueId> coupons;
  ClanChestLevelReward rewards;
  FIELDS(chestLevel, needClanLevel, chestScore, coupons, rewards)
};

// The limits and cooldowns start at 0, so in a default record they hold nobody back, while
// maxMembers of 0 leaves room for no one.
struct Clan {
  int maxMembers = 0, minLevelToAcceptApplication = 0, minLevelToCreateInvitation = 0;
  int minLevelOffsetToPromoteMember = 0, minLevelOffsetToDemoteMember = 0;
  int minLevelOffsetToRemoveMember = 0, minLevelToRemoveMember = 0, minLevelToJoinClan = 0;
  int minLevelToCreateClan = 0, cooldownAfterDeny = 0, cooldownAfterDelete = 0;
  TextMap<ClanType> types;
  Membership membership;
  // From here on the parts are optional: the levels, the chest levels, the store and the missions
  // may each be missing, and a missing list is not the same as an empty one.
  std::optional<std::vector<ClanLevel>> clanLevels;
  std::optional<std::vector<ClanChestLevel>> chestLevels;
  std::optional<ClanStore> store;
  std::optional<std::vector<Clan9PalaceMission>> mission;
  FIELDS(maxMembers, minLevelToAcceptApplication, minLevelToCreateInvitation,
         minLevelOffsetToPromoteMember, minLevelOffsetToDemoteMember, minLevelOffsetToRemoveMember,
         minLevelToRemoveMember, minLevelToJoinClan, minLevelToCreateClan, cooldownAfterDeny,
         cooldownAfterDelete, types, membership, clanLevels, chestLevels, store, mission)
};

// The upper bound starts at 0 like the lower one, so it has to be set for the range to cover
// higher levels. The rewards may be missing.
struct ClanRecruit {
  int minlevelUnlocked = 0, maxlevelUnlocked = 0, daysSinceInstall = 0;
  std::optional<Email::Annex> rewards;
  FIELDS(minlevelUnlocked, maxlevelUnlocked, daysSinceInstall, rewards)
};

// The numbers are 64 bits wide, unlike the int fields of the other clan records, so take care not
// to narrow them. A level points to two chests by id, a big and a small one.
struct ClanWarChestReward {
  int64_t level = 0, minScore = 0;
  UniqueId bigChestId, smallChestId;
  int64_t minTrophies = 0;
  FIELDS(level, minScore, bigChestId, smallChestId, minTrophies)
};

struct ClanWarMedals {
  int startingValue = 0, maxTrophiesWithReducedLoss = 0, optOutPenalty = 0;
  FIELDS(startingValue, maxTrophiesWithReducedLoss, optOutPenalty)
};

struct ClanWar {
  using Medals = ClanWarMedals;

  std::vector<ClanWarChestReward> chestRewards;
  ClanWarMedals medals;
  // The bonus is a percentage, so 20 stands for a fifth and not for a factor of 20.
  int syncBattleMinPlayersPerTeam = 0, syncBattleMaxBattles = 0, syncBattleWinBonusPercentage = 0;
  FIELDS(chestRewards, medals, syncBattleMinPlayersPerTeam, syncBattleMaxBattles,
         syncBattleWinBonusPercentage)
};

}  // namespace HandlerResponses::Metagame
