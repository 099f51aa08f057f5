// Which of the player's missions an event counts for. docs/missions.md has the table.
#pragma once

#include <optional>
#include <string_view>

#include "data/missions/new_mission_data.h"
#include "metagame/records/fwd.h"

namespace MissionRules {

// How a mission's `trigger` and the value of an event decide whether the event counts.
enum class Rule {
  Any,       // Only missions without a trigger.
  Equal,     // Also those whose trigger is the value.
  AtLeast,   // Also those whose trigger the value has reached.
  Amount,    // As `Any`, but the mission grows by the value.
  Category,  // Only the missions of the category that the value names.
};
Rule RuleOf(NewMissionType type);

// The progress to report for this mission: 0 has the server count one more. None when the event
// does not count for the mission.
std::optional<int> ProgressFor(const HandlerResponses::NewMissionState& mission,
                               NewMissionType type, int value);

// A mission that is finished by finishing all others of its category.
bool IsCompletion(const HandlerResponses::NewMissionState& mission);
// The target is reached, or the reward collected.
bool IsFinished(const HandlerResponses::NewMissionState& mission);
// The reward waits.
bool IsReady(const HandlerResponses::NewMissionState& mission);

}  // namespace MissionRules
