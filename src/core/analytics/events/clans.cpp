/*
 * Reports clan discounts and missions under the player's current clan id. Discounts found by the
 * store pass a filter first, which remembers the lowest factor for each account and period in the
 * settings.
 */
#include "core/analytics/events/clans.h"

#include "core/analytics/player.h"
#include "core/server_clock.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace Analytics {

void LegionDiscountAnalytics(float discount, Text type) {
  const UniqueId clanId = PlayerOrBlank().clanId;
  if (clanId.IsEmpty()) return;
  ThinkingLogEvent("Legion_GuildMallDiscount", {{"Legion_GuildMallDiscount_id", clanId},
                                                {"Legion_GuildMallDiscount_type", type},
                                                {"Legion_GuildMallDiscount_discount", discount}});
  Log::Debug("<color=#ff0000>军团改版_军团折扣_clanId:{}_Value:{}_type:{}</color>", clanId,
             discount, type);
}

void ClanDiscountTriggerFilter(int score, DateTime expire, float discount) {
  // A score below 1 or a period that has ended leaves the stored factor untouched.
  if (score < 1 || ServerClock::Now() >= expire) return;
  // The end of the period is in the key, so a new period begins without a remembered factor.
  const std::string key = fmt::format("{}_{}", AccountGuid(), expire.ToString());
  // A missing entry counts as 1, the full price. If 0.8 comes first it is passed on; a following
  // 0.9 or another 0.8 is dropped, and 0.7 passes again.
  if (discount >= Service<Settings>().GetFloat(key, 1)) return;
  Service<Settings>().SetFloat(key, discount);
  LegionDiscountAnalytics(discount, "trigger");
}

void LegionMissionAnalytics(UniqueId missionId, Text type) {
  const UniqueId clanId = PlayerOrBlank().clanId;
  // Unlike a discount, a mission is reported even when the clan id is empty.
  ThinkingLogEvent("Legion_GuildMission", {{"Legion_GuildMission_guildID", clanId},
                                           {"Legion_GuildMission_id", missionId},
                                           {"Legion_GuildMission_type", type}});
  Log::Debug("<color=#ff0000>军团改版_guildID{}_军团任务_missionId:{}_type:{}</color>", clanId,
             missionId, type);
}

}  // namespace Analytics
