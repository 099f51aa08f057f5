/*
 * Records the competition events that need a value looked up, a condition or a parameter that is
 * not always there. The championship functions share LogWithTier, which reads the player's tier at
 * the moment of the call and adds it to the event. The bounty shop and the points war build their
 * parameters themselves and send them straight to the service.
 */
#include "core/analytics/events/competition.h"

#include "core/analytics/marks.h"
#include "core/analytics/player.h"

namespace Analytics {
namespace {

// Each event has its own key for the tier, so the caller passes the key but never the value.
void LogWithTier(Text name, Text tierKey, Params parameters = {}) {
  parameters.Set(tierKey, GetCurrentChampionshipTier());
  ThinkingLogEvent(name, std::move(parameters));
}

}  // namespace

int GetCurrentChampionshipTier() { return PlayerOrBlank().championshipTier; }

void ReStartChampionshipsForCpunt(int count) {
  LogWithTier("ReStartChampionshipsCount", "ReStartTier", {{"ReStartCount", count}});
}

void OpenChampionshipsView() {
  // The mark is set by the test itself, so it is used up even if the sending that follows does not
  // succeed.
  if (OnceAsText("OpenChampionshipsView"))
    LogWithTier("OpenChampionshipsView", "OpenChampionshipsViewTier");
}

void GetChampionshipsReward(int rank) {
  LogWithTier("GetChampionshipsReward", "ChampionshipsRankTier", {{"ChampionshipsRank", rank}});
}

void QuitBrakmorForType(Text mode) {
  LogWithTier("QuitBrakmorForType", "QuitBrakmorTypeTier", {{"QuitBrakmorType", mode}});
}

void ChampionshipBegainTipPopLogEvent() {
  LogWithTier("popchampionshipsview", "popchampionshipsview_tier");
  Log::Debug("<color=#ff0000>锦标赛开赛提示弹窗,Tier:{}</color>", GetCurrentChampionshipTier());
}

void SendCurrencyConsumeThinkingLogEvent(Text itemType, UniqueId packId, UniqueId itemId1, int cost,
                                         UniqueId itemId2) {
  Log::Debug("<color=#ff0000>赏金赛商店购买,itemType:{},packId:{},itemId:{},cost:{}</color>",
             itemType, packId, itemId1, cost);
  Params parameters;
  // For other types the key is left out altogether, rather than sent with an empty id.
  if (itemType == "decorate") parameters.Set("BountyRaid_itemId_2", itemId2);
  parameters.Add({{"BRShopItem_type", itemType},
                  {"BountyRaid_packId", packId},
                  {"BountyRaid_itemId_1", itemId1},
                  {"BountyRaid_changenum", cost}});
  ThinkingLogEvent("BuyBountyRaidItem", std::move(parameters));
}

void GetIntegralThinkingLogEvent(Text integralType, int num) {
  // Only zero is dropped: a negative number would be sent with its sign.
  if (num == 0) return;
  ThinkingLogEvent("GainPoints", {{"gainpoints_method", integralType}, {"gainpoints_num", num}});
  Log::Debug("获取积分战:GainPoints,integralType:{},num:{}", integralType, num);
}

}  // namespace Analytics
