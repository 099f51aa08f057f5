// The passes, check-ins, the lucky wheel, the sweepstake and other rewards.
#pragma once

#include <span>

#include "core/analytics/event.h"

namespace Analytics {

enum class ActiveType { Null, Gashapon };

// The functions that take a level or a day record once for each number.
inline constexpr CurrencyEvent UnLockHighLevelPassPort{"UnlockHighLevelPassPort"};
// The number becomes the end of the event's name, as in PassPortLevelIsArrive_12, so a new level
// is a new name and isn't held back by the levels before it.
void PassPortLevelIsArrive(int level);
void ClaimPassPortLevelOneReward(int level);
// The type in angle brackets is that of the argument, and the key is what its value is reported
// under. With several, types and keys pair up by position, so change both together.
inline constexpr ServiceEvent<int> GetPassportRewards{"PassportRewardsForIntegral",
                                                      {"passRewardsIntegral"}};
inline constexpr ServiceEvent<int> GetPassportExtraRewards{"PassportExtraRewardsForIntegral",
                                                           {"passExtraRewardsIntegral"}};
inline constexpr ServiceEvent<Text, int> SendHonorPassThinkingLogEvent{
    "HonorPass", {"honorpassid", "honorpasslevel"}};
// Both arguments are ints, so the compiler won't notice a swap: the type of the pass comes first,
// the cost second. The debug text counts them from {0} in the same order.
inline constexpr ServiceEvent<int, int> PassportBuyLevel{
    "BuyPassportsLevel",
    {"buyPassportsLevel_PassportType", "buyPassportsLevel_hardcostnum"},
    "通行证等级购买:type:{0},cost:{1}"};

void ClaimNoviceReward(int level);
void ClaimNewPersonDailyLoginReward(int days);
// The day is text here, while ClaimNewPersonDailyLoginReward takes a number.
inline constexpr ServiceEvent<Text> SendSevenDayThinkingLogEvent{"seven_day", {"day_num"}};
inline constexpr ServiceEvent<Text> SendSignThinkingLogEvent{"sign", {"reward_type"}};

// In this event and the next the wheel's type comes first; the number after it is a cost here and
// a priority there.
inline constexpr ServiceEvent<Text, int> SendLuckyWheelForTypeThinkingLogEvent{
    "LuckyWheel", {"wheeltype", "wheelcost"}};
inline constexpr ServiceEvent<Text, int> SendGetWheelRewardsThinkingLogEvent{
    "GetWheelRewards", {"wheelRewardsPriority_wheeltype", "wheelRewardsPriority"}};
// The first argument is the reward's priority.
inline constexpr ServiceEvent<int, int> SendGetSuperWheelRewardsThinkingLogEvent{
    "GetSuperWheelRewards", {"", "GetSuperWheelRewards_configIndex"}};
inline constexpr ServiceEvent<int> SendGetExtraWheelBoxThinkingLogEvent{"GetExtraWheelBox",
                                                                        {"wheelBoxTarget"}};
inline constexpr ServiceEvent<int> SendSuperLuckyWheelThinkingLogEvent{
    "SuperLuckyWheel", {"SuperLuckyWheel_configIndex"}};
// `method` is the number of draws.
void PointsSweepstakeThinkingLogEvent(int method, std::span<const int> ids, int cost);

// One call sends two events, under different names.
void VipChestActivityCliamForReward(Text id, int claimNunber);
inline constexpr ServiceEvent<int> SendDoubleRewardsThinkingLogEvent{"double_rewards",
                                                                     {"doublerewards_hardcost"}};
// Without arguments the list of keys is empty, but it has to be written to reach the debug text
// behind it.
inline constexpr ServiceEvent<> ClaimRegressionActivitiesReward{
    "ClaimRegressionActivitiesReward", {}, "领取回归礼包奖励"};
// Three texts in a row can be swapped unnoticed; their order is that of the keys.
inline constexpr ServiceEvent<Text, Text, Text, int> SendBonusThinkingLogEvent{
    "bonus", {"bonus_id", "bonus_name", "bonus_postion", "bonus_time"}};
inline constexpr ServiceEvent<> SendBonusBoostThinkingLogEvent{"bonus_boost"};

inline constexpr Silent MarkCheckInRewardClaimed, CrossRewardHasReward, CrossRewardCollectReward,
    GetAvtiveForType;

}  // namespace Analytics
