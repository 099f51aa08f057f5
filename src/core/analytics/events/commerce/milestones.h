// What the attribution of campaigns is measured by: purchases of certain packs, and progress.
#pragma once

#include "core/analytics/sinks.h"

namespace Analytics {

// An attribution event and a module event, neither with parameters.
struct Milestone {
  enum Repeat { kOncePerAccount, kEveryTime };

  Text name;
  Repeat repeat = kOncePerAccount;
  // What the debug line has before the name; none for no line.
  std::optional<Text> logPrefix = "";

  void operator()() const;
};

inline constexpr Milestone UserJoinClanLogEvent{.name = "Joinguild",
                                                .logPrefix = "加入军团的用户,"};
inline constexpr Milestone KillMissionFirstLogEvent{.name = "finish_firstround_killing",
                                                    .logPrefix = "歼敌任务第一档,"};
inline constexpr Milestone KillMissionThirdGearKochava{"finish_thirdround_killing"};
inline constexpr Milestone PlayerUpgradeToLevelSevenKochava{"PlayerUpgradeToLevel7"};
inline constexpr Milestone ReachSergeantKochava{"SendCurrentRank_9"};
inline constexpr Milestone SignInOnTheSevenToFirstDayKochava{"get_7daygift_day1"};
inline constexpr Milestone FinishAdvancedMissionKochava{"finish_adv_mission",
                                                        Milestone::kEveryTime};

// Call these only for an order that has succeeded: a failed one would use the milestone up.
inline constexpr Milestone BuyFuelsLogEvent{.name = "buy_fuels", .logPrefix = {}};
inline constexpr Milestone BuyAnnmoLogEvent{.name = "buy_bullets", .logPrefix = {}};
inline constexpr Milestone BuyBankLogEvent{.name = "buy_bank", .logPrefix = {}};
inline constexpr Milestone BuyGoldUserLogEvent{.name = "buy_40golds",
                                               .logPrefix = "购买40金条档用户,"};
inline constexpr Milestone BuyPreferentialHardPackKochava{"buy_special_45golds"};
inline constexpr Milestone LuckyCircleTenConsecutiveDrawsKochava{"luckywheel_10draws"};
inline constexpr Milestone BuySuperLuckyTurntableKochava{"buy_draw"};
inline constexpr Milestone BuySevenDayCheckInGiftBagKochava{"buy_7daysignup_packs",
                                                            Milestone::kEveryTime};
inline constexpr Milestone BuyPassCheckKochava{"buy_pass", Milestone::kEveryTime};
void BuyNewBieGiftPackLogEvent();

// A milestone for each step of dollars that the player has spent in all.
void FinsihAccumulationRechargeTargetKochava();

// Attribution events alone; other events send them.
void SendLevelUpLogEventToKochava();
void SendTRankUpLogEventToKochava(int newRank);
void SendPlayerInfoLogEventToKochava();
void SendLoginIsVipLogEventToKochava();
void SendLoginFor5LogEventToKochava();
// `payment` holds the keys of the payment itself.
void SendRechargeSuccessEventToKochava(Params payment, Text productId, float dollars);

}  // namespace Analytics
