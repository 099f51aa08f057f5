/*
 * Sends the rewards that need more than a fixed event: names that end in a level or a day, and
 * parameters that depend on the number of ids.
 */
#include "core/analytics/events/commerce/rewards.h"

#include "engine/base/log.h"

namespace Analytics {

void PassPortLevelIsArrive(int level) {
  LogEventCurrency(fmt::format("PassPortLevelIsArrive_{}", level));
}

void ClaimPassPortLevelOneReward(int level) {
  LogEventCurrency(fmt::format("ClaimPassPortLevelOneReward_{}", level));
}

void ClaimNoviceReward(int level) {
  // Unlike the other numbered rewards, this goes through LogEventNewTutorial_34; level 2 gives
  // Victoryreward_2.
  LogEventNewTutorial_34(fmt::format("Victoryreward_{}", level));
}

void ClaimNewPersonDailyLoginReward(int days) {
  LogEventCurrency(fmt::format("NewPersonDailyLogin_Day_{}", days));
}

void PointsSweepstakeThinkingLogEvent(int method, std::span<const int> ids, int cost) {
  Params parameters{{"PointsSweepstake_sweepstake_method", method}};
  for (size_t i = 0; i < ids.size(); ++i) {
    // Keys count from 1: the ids 7 and 9 give a key ending in _1 with 7 and one ending in _2 with
    // 9. Without ids there are no such keys.
    parameters.Set(fmt::format("PointsSweepstake_sweepstake_RewardsPriority_{}", i + 1), ids[i]);
  }
  parameters.Set("Sweepstake_pointscostnum", cost);
  ThinkingLogEvent("NewPointsSweepstake", std::move(parameters));
  Log::Debug(
      "<color=#ff0000>CommanderAnalytics,参加积分抽奖,几抽:{},抽奖物品标识数值:{},cost:{}</color>",
      method, ids.size(), cost);
}

void VipChestActivityCliamForReward(Text id, int claimNunber) {
  // The module event also carries what the service event adds.
  Params parameters{{"VipChestActivity_ClaimId", id},
                    {"VipChestActivity_ClaimNumber", claimNunber}};
  // This call has to come first and must not be given the parameters by a move, as LogEvent sends
  // the same set again.
  ThinkingLogEvent("VipChestActivityCliamForReward", parameters);
  LogEvent("VChestActivityRewardsForFirebase", parameters);
}

}  // namespace Analytics
