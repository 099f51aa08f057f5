// The lucky wheel.
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/common/badges.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

// Golden comes first and is also the default in the records below, so a rarity that nothing has
// set reads as Golden.
enum class GashaponRarity { Golden, Purple, Blue };

struct GashaponCounters {
  int num = 0, luckNum = 0, point = 0;
  // Empty when no such time is set; test both before use.
  std::optional<DateTime> freeNumTime, luckTurnTime;
  std::vector<int> chestClaim;
  FIELDS(num, luckNum, point, freeNumTime, luckTurnTime, chestClaim)
};

// Used alone in the rarity pools of GashaponConfig and as the base of GashaponReward, so rarities
// and rewards both carry a probability.
struct GashaponRarityItem {
  float probability = 0;
  GashaponRarity rarity = GashaponRarity::Golden;
  FIELDS(probability, rarity)
};

struct GashaponReward : GashaponRarityItem {
  float rewardMultiple = 0;
  int priority = 0;
  // A whole Annex, so one reward can pay several goods at once.
  Email::Annex rewards;
  float preview = 0;
  FIELDS_AND(GashaponRarityItem, rewardMultiple, priority, rewards, preview)
};

// The state of the player's wheel.
struct GashaponDataBase {
  using RarityType = GashaponRarity;
  using Gashapon = GashaponCounters;
  using RarityItem = GashaponRarityItem;
  using Reward = GashaponReward;

  int randIndex = 0;
  bool isLuck = false, isFreeCost = false, isHasOrder = false;
  GashaponCounters gashapon;
  FIELDS(randIndex, isLuck, isFreeCost, isHasOrder, gashapon)
};

// Part of GashaponConfig; the rewardMultiple here is separate from the one in a GashaponReward.
struct GashaponLuckConfig {
  int triggerDurationHours = 0, activeDurationHours = 0;
  float rewardMultiple = 0;
  int timesLimit = 0;
  UniqueId buyPackId;
  FIELDS(triggerDurationHours, activeDurationHours, rewardMultiple, timesLimit, buyPackId)
};

struct GashaponChestReward {
  int target = 0;
  Email::Annex rewards;
  FIELDS(target, rewards)
};

struct GashaponEvent {
  UniqueId themeId;
  // Texts, so they need parsing before a comparison with a DateTime.
  std::string startDate, endDate;
  FIELDS(themeId, startDate, endDate)
};

struct GashaponConfig {
  UniqueId levelUnlocked, tokenId;
  // The price for ten is stored on its own, so it need not be ten times the price for one.
  int oneHardCost = 0, tenHardCost = 0, oneCoupons = 0, tenCoupons = 0, turnPoint = 0;
  int goldenPoint = 0, freeNumUnLockHours = 0, broadcastHistoryNum = 0;
  UniqueId themeId, defaultThemeId;
  std::vector<GashaponEvent> events;
  GashaponLuckConfig luck;
  // Both pools have the same form, so code that reads one works on the other.
  std::vector<GashaponRarityItem> luckRarityPool, rarityPool;
  std::vector<GashaponReward> rewardPool;
  // A list of pools, one level deeper than rewardPool, so a pool has to be picked before a reward.
  std::vector<std::vector<GashaponReward>> rewardLuckPool;
  std::vector<GashaponChestReward> chestReward;
  FIELDS(levelUnlocked, tokenId, oneHardCost, tenHardCost, oneCoupons, tenCoupons, turnPoint,
         goldenPoint, freeNumUnLockHours, broadcastHistoryNum, themeId, defaultThemeId, events,
         luck, luckRarityPool, rarityPool, rewardPool, rewardLuckPool, chestReward)
};

struct GashaponPrizes {
  std::string name;
  VipInfo vipInfo;
  GashaponRarity rarity = GashaponRarity::Golden;
  Email::Annex rewards;
  bool isLuck = false;
  FIELDS(name, vipInfo, rarity, rewards, isLuck)
};

// Adds the configuration and two lists of prizes to the state of the wheel, so one record is
// enough to show it.
struct GashaponMetadata : GashaponDataBase {
  using GashaponConfig = HandlerResponses::GashaponConfig;
  using LuckConfig = GashaponLuckConfig;
  using ChestReward = GashaponChestReward;
  using GashaponPrizes = HandlerResponses::GashaponPrizes;
  using Event = GashaponEvent;

  std::vector<GashaponPrizes> gashaponPrizes, gashaponLuckPrizes;
  GashaponConfig gashaponConfig;
  FIELDS_AND(GashaponDataBase, gashaponPrizes, gashaponLuckPrizes, gashaponConfig)
};

// The scoped enum keeps the name free apart from the C library function.
enum class GashaponResultType { hard, coupons, luck, free };

// Derives from the wheel's state, as GashaponMetadata does, so the counters arrive together with
// the prizes.
struct GashaponResult : GashaponDataBase {
  using ResultType = GashaponResultType;

  bool isCost = false;
  GashaponResultType gashaponType = GashaponResultType::hard;
  std::vector<GashaponReward> rewards;
  // The contents of opened chests, kept apart from rewards, where an Annex names chests by id.
  std::vector<ChestRewards> chestRewards;
  FIELDS_AND(GashaponDataBase, isCost, gashaponType, rewards, chestRewards)
};

}  // namespace HandlerResponses
