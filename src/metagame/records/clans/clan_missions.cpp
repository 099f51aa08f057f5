/*
 * Writes mission state as one line of text; the mission's own line is nested in the clan's, or
 * left empty when there is no mission.
 */
#include "metagame/records/clans/clan_missions.h"

namespace HandlerResponses {

std::string ClanMissionState::ToString() const {
  return fmt::format("[ClanMission: missionId={}, progress={}]", missionId, progress);
}

std::string ClanMissions::ToString() const {
  return fmt::format(
      "[ClanMissions: mission={}, canClaim={}, claimed={}, ownContribution={}, lastUpdate={}, "
      "serverTimeOffset={}]",
      mission ? mission->ToString() : "", canClaim, claimed, ownContribution, lastUpdate.ToString(),
      serverTimeOffset.ToString());
}

}  // namespace HandlerResponses
