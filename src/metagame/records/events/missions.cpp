/*
 * Writes both kinds of mission state in one shared form, so the text of a NewMissionState begins
 * with [DailyMission] too.
 */
#include "metagame/records/events/missions.h"

namespace HandlerResponses {

namespace {

// Progress 2 of 5 with the reward not yet collected ends in "2 5 false".
std::string MissionText(UniqueId id, int progress, int target, bool collected) {
  return fmt::format("[DailyMission] {} {} {} {}", id, progress, target, collected);
}

}  // namespace

std::string DailyMissionState::ToString() const {
  return MissionText(missionId, progress, targetValue, rewardCollected);
}

std::string NewMissionState::ToString() const {
  return MissionText(missionId, progress, target, rewardCollected);
}

}  // namespace HandlerResponses
