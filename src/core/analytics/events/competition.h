// Championships, the bounty war ("bounty raid"), the points war ("integral war") and the summit
// duel.
#pragma once

#include "core/analytics/event.h"
#include "core/types/unique_id.h"

namespace Analytics {

// -1 while the player is not signed up.
int GetCurrentChampionshipTier();

// The tier comes from the caller here, while the functions below look it up themselves. The inner
// braces hold the parameter keys in the order of the arguments.
inline constexpr ServiceEvent<Text> SignUpChampionshipsForTier{"SignUpChampionshipsTier",
                                                               {"SignUpTier"}};
// The count is sent as given, with the tier that the profile has at the call.
void ReStartChampionshipsForCpunt(int count);
// Once for each installation.
void OpenChampionshipsView();
// The rank is the caller's but the tier is the profile's, so a call made after the tier has
// changed reports the new tier beside the old rank.
void GetChampionshipsReward(int rank);
// The mode's text is sent unchanged, beside the current tier.
void QuitBrakmorForType(Text mode);
// The tier goes into both the event and the debug log, and is -1 in both while the player is not
// signed up.
void ChampionshipBegainTipPopLogEvent();

inline constexpr ServiceEvent<> SendTipPopThinkingLogEvent{"ActivateBountyRaidBattle"};
// The mode's id comes first and goes under the key that ends in "Tier"; the bounty war's id is
// second. Both have the same type, so the compiler does not notice a swap.
inline constexpr ServiceEvent<UniqueId, UniqueId> SendSignUpSuccessThinkingLogEvent{
    "SignUpBountyRaidBattle",
    {"SignUpBountyRaidBattleTier", "SignUpBountyRaidBattleID"},
    "<color=#ff0000>报名成功,模式Id:{0},赏金赛id:{1}</color>"};
// The arguments are the number of the attempt, the mode's id, the event's id and the fee. The
// count and the fee are both plain ints at opposite ends, so keep to this order.
inline constexpr ServiceEvent<int, UniqueId, UniqueId, int> SendReStartBountyRaidThinkingLogEvent{
    "ReStartBountyRaidBattleCount",
    {"RestartBountyRaidfrequency", "RestartBountyRaidBattleTier", "RestartBountyRaidBattleID",
     "RestartBountyRaidNum"},
    "<color=#ff0000>重新挑战,次数:{0},模式Id:{1},活动id:{2},挑战费用:{3}</color>"};
// A suit was bought. Only one of the type "decorate" has a second item.
void SendCurrencyConsumeThinkingLogEvent(Text itemType, UniqueId packId, UniqueId itemId1, int cost,
                                         UniqueId itemId2 = {});
inline constexpr ServiceEvent<> SendClaimReardThinkingLogEvent{"ClaimBRaidRewards"};
// Neither this event nor the one for the end has parameters, so nothing of their own tells which
// map was fetched.
inline constexpr ServiceEvent<> SendBeginBountyWarDownloadMapThinkingLogEvent{
    "begin_bounty_war_download_map"};
inline constexpr ServiceEvent<> SendEndBountyWarDownloadMapThinkingLogEvent{
    "end_bounty_war_download_map"};

// The empty braces stand for "no keys" and are needed to reach the third field, the text for the
// debug log.
inline constexpr ServiceEvent<> TriggerIntegralWarThinkingLogEvent{
    "ActivatePointsBattle", {}, "触发积分战:ActivatePointsBattle"};
// Records nothing for no points.
void GetIntegralThinkingLogEvent(Text integralType, int num);
// The argument is the price paid, not the number of attempts bought.
inline constexpr ServiceEvent<int> BuyIntegralWarNumberThinkingLogEvent{
    "buychallangetimes",
    {"buychallangetimes_hardcostnum"},
    "积分战次数购买:buychallangetimes,cost:{0}"};
// The cost is a Text here, unlike the int costs around it, so the caller must format the number
// first.
inline constexpr ServiceEvent<UniqueId, Text, Text> StoreBuyIntegralWarNumberThinkingLogEvent{
    "pointsmall_buy",
    {"pointsmall_itemid", "pointsmall_buy_costtype", "pointsmall_buy_costnum"},
    "积分商店购买:pointsmall_buy,itemId:{0},costType:{1},costNum:{2}"};
// Takes the points spent on the draw, not how many draws were made.
inline constexpr ServiceEvent<int> LuckyDrawIntegralWarNumberThinkingLogEvent{
    "PointsSweepstake", {"Sweepstake_pointscostnum"}, "积分抽奖:PointsSweepstake,num:{0}"};
// Takes the cost in hard currency, whereas the draw itself is reported in points.
inline constexpr ServiceEvent<int> ResetLuckyDrawIntegralWarNumberThinkingLogEvent{
    "resetpointssweepstake",
    {"Resetsweepstake_hardcostnum"},
    "积分抽奖重置:resetpointssweepstake,costHard;{0}"};

// The cost comes first and the battle's id second, here as an int. The log text shows the cost
// alone.
inline constexpr ServiceEvent<int, int> SummitDuelCostHard{
    "SummitDue", {"summitDuel_costHard", "summitDuel_battleid"}, "巅峰对决组队战:cost:{0}"};

// These have no event name and no keys. To record one of them, declare it as an event or a
// function as above.
inline constexpr Silent FindTournamentMatch, EnteredTournament, StartedTournamentBattle,
    TournamentEnded, FindChampionshipMatch, EnteredChampionship, MatchStartChampionship,
    MatchEndChampionship, MatchResultChampionship, ChampionshipRankingPosition,
    ChampionshipRoundResult, ClaimedChampionshipPrize, ChampionshipBuyTryAgain,
    SendBountyWarRoomInfo;

}  // namespace Analytics
