// Daily missions and the kill task.
#pragma once

#include "core/analytics/event.h"
#include "core/types/unique_id.h"

namespace Analytics {

// Sets the player's mark. Despite the name, true means that the mark is new.
bool AlreadyExists(Text thingsStr);

// Recorded once for each player, event, round (`type`) and reward step (`gear`).
struct KillTaskMilestone {
  Text name, operation, typeKeyEnding;
  void operator()(Text id, int type, int gear) const;
};

inline constexpr KillTaskMilestone TriggerKillEnemyMission{"activate_killingmission",
                                                           "TriggerKillEnemyMission", "_type"};
inline constexpr KillTaskMilestone FinshKillEnemyMission{"finish_killingmission",
                                                         "FinshKillEnemyMission", "_type"};
inline constexpr KillTaskMilestone CliamKillEnemyMissionReward{"killingrewards",
                                                               "CliamKillEnemyMissionReward", ""};
inline constexpr ServiceEvent<UniqueId> SendKillMissionBuyPackThinkingLogEvent{
    "Buykillingmissionpacks", {"Buykillingmissionpacks_pack_id"}};

inline constexpr ServiceEvent<Text, Text, Text> SendTaskCompletedThinkingLogEvent{
    "task_completed", {"task_type", "task_ID", "task_name"}};

inline constexpr Silent ClaimMission, SendMissionRefreshThinkingLogEvent,
    SendMissionCompletedThinkingLogEvent;

}  // namespace Analytics
