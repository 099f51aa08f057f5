/*
 * Records the player's progress in level and rank, tank bonuses and tokens gained. Level and rank
 * have two routes: LogNumbered sends a module event with the number in its name, while the service
 * events keep a fixed name and are followed by a call for Kochava. The remaining functions filter
 * first, by a stored mark, an amount or the kind of token, and then send to the service.
 */
#include "core/analytics/events/progression.h"

#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/module.h"
#include "core/analytics/player.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace Analytics {
namespace {

// The number is part of the name and also a parameter: level 12 gives the event
// "PlayerUpgradeToLevel12" with PlayerLevel 12.
void LogNumbered(Text prefix, const char* key, int number) {
  ZRV::Modules::Analytics::LogEvent(fmt::format("{}{}", prefix, number),
                                    {{"PlayerPublicId", PlayerOrBlank().publicId}, {key, number}});
}

}  // namespace

void PlayerUpgradeToLevel(int level) { LogNumbered("PlayerUpgradeToLevel", "PlayerLevel", level); }

void SendCurrentRank(int rankBefore) {
  LogNumbered("SendCurrentRank_", "PlayerLastRank", rankBefore);
}

void SendPlayerLevelUpThinkingLogEvent(int newLevel) {
  ThinkingLogEvent("level_up", {{"new_level", newLevel}});
  // Unlike the call for a new rank below, this one is not told the number reached.
  SendLevelUpLogEventToKochava();
}

void SendPlayerRankUpIsMajorThinkingLogEvent(int newRank) {
  ThinkingLogEvent("rank_upIsMajor", {{"new_rankIsMajor", newRank}});
  SendTRankUpLogEventToKochava(newRank);
}

void SendTriggerTankAdditionalAttributes(UniqueId tankId, int attributeLevel) {
  // This mark runs the other way: it starts as 1 and is spent at -1.
  const std::string key = fmt::format("{}{}{}", AccountGuid(), tankId, attributeLevel);
  // A missing key reads as 1 and lets the event through; the -1 stored below stops later calls.
  // The key starts with the account, so another account on the same device has marks of its own.
  if (Service<Settings>().GetInt(key, 1) < 1) return;
  ThinkingLogEvent("activate_tankparts_bonus",
                   {{"activate_tankparts_bonus_tankId", tankId},
                    {"activate_tankparts_bonus_triggerLevel", std::to_string(attributeLevel)}});
  // Spent only after the event has been handed over, so a call that does not get this far leaves
  // the mark unspent.
  Service<Settings>().SetInt(key, -1);
}

void SendTankTokenChangeThinkingLogEvent(Text changeForWay, int changeTokenNum) {
  // Zero and losses end here, so the recorded changes do not add up to the player's balance.
  if (changeTokenNum < 1) return;
  ThinkingLogEvent("tankToken_change",
                   {{"changeForWay", changeForWay}, {"changeTokenNum", changeTokenNum}});
}

void GetFragmentOrMedal(UniqueId id, Text method, int num) {
  if (method.empty()) return;
  const TokenKind kind = Service<PlayerSource>().KindOfToken(id);
  if (kind == TokenKind::CommanderFragment) GetCommanderFragmentThinkingLogEvent(id, method, num);
  // The medal's id serves only to find its kind and is not sent, whereas a fragment's id is.
  if (kind == TokenKind::CommanderMedal) GetCommanderMedalThinkingLogEvent(method, num);
}

void CommanderRelicaBattleStartAnalytics(const Json& stageId) {
  Log::Debug("Commander stage {} starts", TextOf(stageId));
}

void CommanderRelicaBattleEndAnalytics(const Json& stageId, int starNum) {
  Log::Debug("Commander stage {} ends with {} stars", TextOf(stageId), starNum);
}

}  // namespace Analytics
