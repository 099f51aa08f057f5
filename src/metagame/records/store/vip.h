// The answers about VIP points, coupons, chests and first payments.
#pragma once

#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

struct VipLoginPoints {
  int oldVipPoints = 0, newVipPoints = 0;
  DateTime lastLoginDate, lastVipLoginDate;

  std::string ToString() const;

  FIELDS(oldVipPoints, newVipPoints, lastLoginDate, lastVipLoginDate)
};

struct HcRewardCouponInfo {
  UniqueId activeVipHcRewardId;
  DateTime activeVipHcRewardExpiringDate;
  std::vector<UniqueId> pendingVipHcRewardsIds;
  FIELDS(activeVipHcRewardId, activeVipHcRewardExpiringDate, pendingVipHcRewardsIds)
};

namespace Metagame {

struct VipChestRewardsContent {
  using VipChestRewards = ChestRewardsContent;

  DateTime lastVipChestClaimDate;
  int techTreePoints = 0, score = 0;
  ChestRewardsContent chestRewards;
  FIELDS(lastVipChestClaimDate, techTreePoints, score, chestRewards)
};

struct FirstPayRewards {
  std::vector<int> claimDays;
  std::vector<HandlerResponses::ChestRewards> chests;
  FIELDS(claimDays, chests)
};

struct DoubleHardSoft {
  std::string category;
  std::vector<UniqueId> uniqueIds;
  FIELDS(category, uniqueIds)
};

struct RenewSubscriptionBonus {
  int hardCurrency = 0, vipPoints = 0;

  // Filled by the client.
  std::vector<Email::EmailAmmo> ammos;
  std::vector<Def<TankCustomsData>> patterns, decals;

  FIELDS(hardCurrency, vipPoints)
};

}  // namespace Metagame

}  // namespace HandlerResponses
