/*
 * Sends a milestone of the kill task only if AlreadyExists could set a new mark for it, and builds
 * the parameter keys from the milestone's own texts.
 */
#include "core/analytics/events/missions.h"

#include "core/analytics/marks.h"
#include "core/analytics/player.h"

namespace Analytics {

bool AlreadyExists(Text thingsStr) {
  return Once(fmt::format("{}{}", PlayerOrBlank().publicId, thingsStr));
}

void KillTaskMilestone::operator()(Text id, int type, int gear) const {
  // For "finish_killingmission" with id 7, type 2 and gear 3, the mark is the player's public id
  // followed by "finish_killingmission_7,2_3".
  if (!AlreadyExists(fmt::format("{}_{},{}_{}", name, id, type, gear))) return;
  // With the ending "_type" the first key is, for example, "FinshKillEnemyMission_type"; with an
  // empty ending it is the operation alone.
  ThinkingLogEvent(name, {{fmt::format("{}{}", operation, typeKeyEnding), type},
                          {fmt::format("{}_rewards_type", operation), gear}});
  Log::Debug("<color=#ff0000>{},type:{},{}</color>", operation, type, gear);
}

}  // namespace Analytics
