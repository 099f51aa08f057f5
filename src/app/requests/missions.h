// The player's missions and the clan's.
#pragma once

#include "app/clock.h"
#include "app/requests/forward.h"

namespace App {

// Adds the time zone at the moment of the call, so callers pass nothing. The client's operation
// has the plural name.
inline auto AskForMission() {
  return GetMetagameHandlerClient().AskForMissions(GetMinutesTimeZone());
}
inline auto AskForNewMission() {
  return GetMetagameHandlerClient().AskForNewMissions(GetMinutesTimeZone());
}
// Forwarded as it is, so no time zone is added here, unlike for the player's missions above.
inline constexpr auto AskForClanMission = Forward<&MetagameHandlerClient::AskForClanMission>;
inline constexpr auto CollectDailyMissionReward =
    Forward<&MetagameHandlerClient::CollectDailyMissionReward>;
inline constexpr auto CollectClanMissionReward =
    Forward<&MetagameHandlerClient::CollectClanMissionReward>;
inline constexpr auto GetClanMissionContribution =
    Forward<&MetagameHandlerClient::GetClanMissionContributions>;

}  // namespace App
