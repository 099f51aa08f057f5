/*
 * Sends the four ids of the current match to the server log as one JSON object, at error level and
 * once per frame; without a MatchInfo it stays silent.
 */
#include "events/pve/commander_pve_battle_manager.h"

#include "battle/session/server_logger.h"
#include "engine/json/json.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(CommanderPVEBattleManager);

void CommanderPVEBattleManager::OnFrame() {
  if (!MatchInfo) return;
  const Json ids = Json::Object{{"BattleId", MatchInfo->BattleId},
                                {"PlayDataId", MatchInfo->PlayDataId},
                                {"CommanderId", MatchInfo->CommanderId},
                                {"CommanderStageId", MatchInfo->CommanderStageId}};
  ServerLogger::LogError("MatchInfo的值：{}", ids.ToString());
}
