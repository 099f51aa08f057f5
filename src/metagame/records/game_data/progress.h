// What the game data says of VIP levels, league steps and weekly rankings.
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

struct VipChestDailyReward {
  int techTreePoints = 0, score = 0;
  std::vector<std::string> chests;
  FIELDS(techTreePoints, score, chests)
};

// The multipliers start at 0, not at 1, so a record that was not filled turns a reward of 100 into
// 0 when multiplied. The level number is a member, so it need not equal the place in
// VipInfo::vipLevels.
struct VipLevelInfo {
  int vipLevel = 0, vipPointsNeeded = 0;
  float upgradeSpeedMultiplier = 0, battleRewardMultiplier = 0, customBonusTime = 0;
  float chestSpeedMultiplier = 0, passportRewardsMultiplier = 0, purchaseVipDiscount = 0;
  int energyDiscountPerBattle = 0;
  UniqueId packReward;
  VipChestDailyReward dailyReward;
  FIELDS(vipLevel, vipPointsNeeded, upgradeSpeedMultiplier, battleRewardMultiplier, customBonusTime,
         chestSpeedMultiplier, passportRewardsMultiplier, purchaseVipDiscount,
         energyDiscountPerBattle, packReward, dailyReward)
};

struct VipInfo {
  // numberOfLevels is read from the data and not derived from vipLevels. Nothing here keeps them
  // equal, so bound an index by the size of the list.
  int payerVipMinDays = 0, numberOfLevels = 0;
  std::vector<VipLevelInfo> vipLevels;
  int loginBonusNoVip = 0, loginBonusVip = 0;
  FIELDS(payerVipMinDays, numberOfLevels, vipLevels, loginBonusNoVip, loginBonusVip)
};

// Covers a range of positions with one reward. Nothing here checks that ranges are ordered, free
// of gaps or apart from each other, so a search has to cope with a position that no entry covers.
struct LeagueStepReward {
  int fromPosition = 0, toPosition = 0, softCurrency = 0, techTreePoints = 0;
  std::vector<std::string> chests;
  FIELDS(fromPosition, toPosition, softCurrency, techTreePoints, chests)
};

// Held in a list in GameInfo and not in a map, so looking up a tank by its id means a scan.
struct TankFreeSpeedElement {
  UniqueId id;
  int upgradeFreeLevel = 0;
  bool isFreeTechTree = false;
  FIELDS(id, upgradeFreeLevel, isFreeTechTree)
};

struct TournamentReward {
  UniqueId id;
  int fromPosition = 0, toPosition = 0;
  std::optional<UniqueId> medal;
  int hardCurrency = 0, softCurrency = 0, score = 0;
  // An optional list, so absent and empty differ, whereas LeagueStepReward::chests is a plain list
  // in which both look empty.
  std::optional<std::vector<std::string>> chests;
  FIELDS(id, fromPosition, toPosition, medal, hardCurrency, softCurrency, score, chests)
};

// The alias Reward names TokenReward, but the member `reward` is an Annex, so the alias is not the
// type of that member.
struct TeamReward {
  using Reward = TokenReward;

  UniqueId id;
  int fromPosition = 0, toPosition = 0;
  std::optional<Email::Annex> reward;
  FIELDS(id, fromPosition, toPosition, reward)
};

}  // namespace HandlerResponses::Metagame
