// The answers to buying and claiming.
#pragma once

#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/record.h"
#include "metagame/records/user/owned.h"
#include "metagame/records/user/user_state.h"

namespace HandlerResponses {

struct Order {
  UniqueId orderId;
  std::vector<ChestRewards> chestRewards;
  std::vector<UserDecal> decals;
  std::vector<UserPattern> patterns;
  std::vector<UserDrone> drones;
  std::vector<UserTrail> trails;
  FIELDS(orderId, chestRewards, decals, patterns, drones, trails)
};

struct OrderDataInfo {
  std::optional<DateTime> deliverTime, deliverTimeNoVip;
  FIELDS(deliverTime, deliverTimeNoVip)
};

// A free slot has no value.
struct ChestSlots {
  std::vector<std::optional<UserChestSlot>> chestSlots;
  FIELDS(chestSlots)
};

struct BuildFactoryReward {
  std::optional<BuildSolt> buildItem;
  std::vector<ChestRewards> chestRewards;
  FIELDS(buildItem, chestRewards)
};

struct PiggyBank {
  int bankLoad = 0, expiredBanksCount = 0;
  std::optional<DateTime> expiringDate;
  FIELDS(bankLoad, expiredBanksCount, expiringDate)
};

struct BattlePack {
  std::string id;
  int level = 0;
  DateTime startedAt;
  std::optional<DateTime> fullAt;
  int pointsAccumulated = 0;
  FIELDS(id, level, startedAt, fullAt, pointsAccumulated)
};

}  // namespace HandlerResponses
