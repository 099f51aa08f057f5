// Clans, their store and their missions. The event names call a clan a guild or a legion.
#pragma once

#include "core/analytics/event.h"
#include "core/types/unique_id.h"
#include "engine/time/date_time.h"

namespace Analytics {

inline constexpr std::array<Text, 3> kGuildKeys{"guild_level", "guild_id", "guild_name"};
inline constexpr std::array<Text, 4> kGuildMemberKeys{"guild_level", "guild_id", "guild_name",
                                                      "guild_position"};

inline constexpr ServiceEvent<int, Text, Text, Text> SendJoinGuildThinkingLogEvent{
    "join_guild", kGuildMemberKeys};
inline constexpr ServiceEvent<int, Text, Text, Text> SendLeaveGuildGuildThinkingLogEvent{
    "leave_guild", kGuildMemberKeys};
inline constexpr ServiceEvent<int, Text, Text, Text> SendBoostThinkingLogEvent{"boost",
                                                                               kGuildMemberKeys};
inline constexpr ServiceEvent<int, Text, Text> SendCreateGuildGuildThinkingLogEvent{"create_guild",
                                                                                    kGuildKeys};
inline constexpr ServiceEvent<int, Text, Text> SendLevelGuildThinkingLogEvent{"level_guild",
                                                                              kGuildKeys};
inline constexpr ServiceEvent<Text, Text> SendCommisonPositionThinkingLogEvent{
    "commison_position", {"guild_id", "guild_position"}};

inline constexpr ServiceEvent<int, Text, UniqueId> ClanStoreBuy{
    "guildmall_buy",
    {"guildmall_buy_costnum", "guildmall_buy_type", "guildmall_buy_packid"},
    "军团改版_军团商店购买_cost:{0}_type:{1}_packId:{2}"};
inline constexpr ServiceEvent<UniqueId> TiggerClanSharedGiftPackage{
    "activate_GuildPack",
    {"Tigger_GuildPack_id"},
    "<color=#ff0000>军团改版_军团共享礼包激活_packId:{0}</color>"};
inline constexpr ServiceEvent<UniqueId> ClaimClanSharedGiftPackage{
    "Claim_get_GuildPack",
    {"Tigger_GuildPack_id"},
    "<color=#ff0000>军团改版_军团共享礼包领取_packId:{0}</color>"};
// A discount is the factor of the price. Records nothing for a player without a clan.
void LegionDiscountAnalytics(float discount, Text type);
// Reports the store's discount when it is deeper than any so far in the period that ends at
// `expire`.
void ClanDiscountTriggerFilter(int score, DateTime expire, float discount);

void LegionMissionAnalytics(UniqueId missionId, Text type);

inline constexpr Silent GetClansSuggestion, TryiedToJoinClanOnSuggestedClans, JoinedClan, LeftClan,
    RequestClanHelp, GiveClanHelp, GiveAllClanHelps, ViewClanInfo, ViewClanHelps, ViewClanSearch,
    ViewClanRankings, ViewClanGifts, ClainClanMission, SetClanWarParticipation, ClaimClanWarRewards;

}  // namespace Analytics
