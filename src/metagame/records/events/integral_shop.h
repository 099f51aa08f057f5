// The shop of the points war. Its dates travel as texts; one without a zone is in the device's
// time.
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/events/integral_mission_type.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

// The data holds numbers, not this kind; IntegralStoreLimit::GetLimitType derives it from them.
enum class IntegralStoreLimitType { NotLimit, DailyLimit, ActivityLimit };

struct IntegralRewardPool {
  int id = 0, weight = 0, times = 0, rarity = 0;
  Email::Annex rewards;
  FIELDS(id, weight, times, rarity, rewards)
};

// The terms of the lottery. Its dates are texts without getters, unlike those of the shop and its
// stores, so a reader has to parse them. The end is called endData here.
struct IntegralLotteryConfig {
  std::string startDate, endData;
  UniqueId tokenId;
  int tokenCost = 0, resetPoolHardCost = 0, luckRewardPoint = 0;
  std::vector<IntegralRewardPool> rewardPool;
  FIELDS(startDate, endData, tokenId, tokenCost, resetPoolHardCost, luckRewardPoint, rewardPool)
};

// Both numbers may be set at once. GetLimitType then reports the daily one, so a caller that needs
// the other must read limitNum itself.
struct IntegralStoreLimit {
  UniqueId id;
  int dailyLimitNum = 0, limitNum = 0, OrderIndex = 0;

  IntegralStoreLimitType GetLimitType() const;

  FIELDS(id, dailyLimitNum, limitNum, OrderIndex)
};

// Has dates of its own, apart from those of the shop, which holds two such stores: store and
// tokenStore.
struct IntegralStore {
  std::string startDate, endDate;
  std::vector<IntegralStoreLimit> packs;

  // May be empty, so test it before use. Both texts go into the LimitedTimeOffer even though one
  // date is asked for.
  std::optional<DateTime> StartDate() const;
  std::optional<DateTime> EndDate() const;

  FIELDS(startDate, endDate, packs)
};

// The ids are plain ints, like IntegralRewardPool::id, and not UniqueIds.
struct IntegralLottery {
  DateTime resetTime;
  std::vector<int> ids;
  FIELDS(resetTime, ids)
};

// The kind is kept as text. TypeData derives the enum from it at each call, so the two cannot
// drift apart.
struct IntegralMission {
  std::string type;
  int target = 0, currVal = 0;
  bool isClaim = false;

  // `login` for every text that is no mission of the points war.
  IntegralMissionType TypeData() const;

  FIELDS(type, target, currVal, isClaim)
};

struct IntegralPassMission {
  std::vector<IntegralMission> missions;
  DateTime resetTime;
  FIELDS(missions, resetTime)
};

// Here type is a bare number, not an IntegralStoreLimitType.
struct UserIntegralStorePacksData {
  UniqueId id;
  int type = 0, buyItem = 0;
  FIELDS(id, type, buyItem)
};

struct UserIntegralStoreItems {
  std::vector<UserIntegralStorePacksData> packs;
  DateTime resetTime;
  FIELDS(packs, resetTime)
};

// The lottery, the missions and the purchases have a resetTime each, so one can be renewed while
// the others stand.
struct UserIntegralStore {
  int times = 0, luckTimes = 0;
  IntegralLottery lotteryItems;
  IntegralPassMission passMission;
  UserIntegralStoreItems storeItems;
  FIELDS(times, luckTimes, lotteryItems, passMission, storeItems)
};

// The whole shop: its switch, dates and offers, and the player's own state. The aliases let code
// name the parts through this type; the qualified names on the right make sure that they refer to
// the types of the namespace.
struct IntegralShopMetadata {
  using MissionType = IntegralMissionType;
  using IntegralStoreLimitType = HandlerResponses::IntegralStoreLimitType;
  using LotteryConfig = IntegralLotteryConfig;
  using RewardPool = IntegralRewardPool;
  using IntegralStore = HandlerResponses::IntegralStore;
  using StoreLimitNum = IntegralStoreLimit;
  using userStore = UserIntegralStore;
  using IntegralLottery = HandlerResponses::IntegralLottery;
  using IntegralPassMission = HandlerResponses::IntegralPassMission;
  using IntegralMission = HandlerResponses::IntegralMission;
  using UserIntegralStoreItems = HandlerResponses::UserIntegralStoreItems;
  using UserIntegralStorePacksData = HandlerResponses::UserIntegralStorePacksData;

  // StartDate and EndDate do not look at this switch, so a caller has to test it as well as the
  // dates.
  bool enable = false;
  std::string startDate, endDate, eventId;
  int tokenExpireDelayDay = 0;
  UniqueId levelUnlocked;
  IntegralLotteryConfig lottery;
  // There is a second passMission of the same type inside userIntegralStore, so the compiler will
  // not notice if one is read for the other.
  IntegralPassMission passMission;
  IntegralStore store, tokenStore;
  UserIntegralStore userIntegralStore;

  std::optional<DateTime> StartDate() const;
  std::optional<DateTime> EndDate() const;

  FIELDS(enable, startDate, endDate, eventId, tokenExpireDelayDay, levelUnlocked, lottery,
         passMission, store, tokenStore, userIntegralStore)
};

struct IntegralShopResult {
  int times = 0, luckTimes = 0;
  std::vector<int> ids;
  std::vector<ChestRewards> chestRewards;
  FIELDS(times, luckTimes, ids, chestRewards)
};

// Carries no luckTimes, so the count in UserIntegralStore gets no new value from it.
struct IntegralShopRestResult {
  int times = 0;
  std::vector<int> lotteryItems;
  FIELDS(times, lotteryItems)
};

}  // namespace HandlerResponses
