// Missions, check-ins, Christmas and the battle pack.
#pragma once

#include "app/clock.h"
#include "app/requests/forward.h"

namespace App {

// `missions.h` defines the same functions. A source file can include one of the two headers but
// not both, as a second definition in the same file does not compile. Keep the bodies alike, since
// an inline function must have the same definition throughout the program.
inline auto AskForMission() {
  return GetMetagameHandlerClient().AskForMissions(GetMinutesTimeZone());
}
inline auto AskForNewMission() {
  return GetMetagameHandlerClient().AskForNewMissions(GetMinutesTimeZone());
}
inline constexpr auto AskForClanMission = Forward<&MetagameHandlerClient::AskForClanMission>;
inline constexpr auto CollectDailyMissionReward =
    Forward<&MetagameHandlerClient::CollectDailyMissionReward>;
inline constexpr auto CollectClanMissionReward =
    Forward<&MetagameHandlerClient::CollectClanMissionReward>;
inline constexpr auto GetClanMissionContribution =
    Forward<&MetagameHandlerClient::GetClanMissionContributions>;

inline constexpr auto GetCheckInRewards = Forward<&MetagameHandlerClient::GetCheckInRewards>;
inline constexpr auto ClaimCheckInRewards = Forward<&MetagameHandlerClient::ClaimCheckInRewards>;
// The time zone is put in front of the caller's arguments, which is why this is not a `Forward`.
// The rule for `missions.h` holds here for `check_in.h` too.
inline auto GetDailyCheckinResponse(int fillCheckinIndex, bool claimTodayReward) {
  return GetMetagameHandlerClient().GetDailyCheckinResponse(GetMinutesTimeZone(), fillCheckinIndex,
                                                            claimTodayReward);
}
inline auto GetCheckinInfo(bool claimTodayReward) {
  return GetMetagameHandlerClient().GetCheckinInfo(GetMinutesTimeZone(), claimTodayReward);
}

// From here on the operations are forwarded with their own arguments, and nothing is filled in.
inline constexpr auto GetXmasEvent = Forward<&MetagameHandlerClient::GetXmasEvent>;
inline constexpr auto CollectXmasBigReward = Forward<&MetagameHandlerClient::CollectXmasBigReward>;
inline constexpr auto ClaimXmasRewards = Forward<&MetagameHandlerClient::ClaimXmasRewards>;
inline constexpr auto GetBattlePack = Forward<&MetagameHandlerClient::GetBattlePack>;

}  // namespace App
