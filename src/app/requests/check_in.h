// Rewards that come day by day: the check-ins and Christmas.
#pragma once

#include "app/clock.h"
#include "app/requests/forward.h"

namespace App {

// `Forward` takes the parameters and the result from the client's operation, so a change of
// signature there reaches the callers without an edit here.
inline constexpr auto GetCheckInRewards = Forward<&MetagameHandlerClient::GetCheckInRewards>;
inline constexpr auto ClaimCheckInRewards = Forward<&MetagameHandlerClient::ClaimCheckInRewards>;
// Not a plain `Forward`, because the time zone goes in front of the caller's arguments. It is read
// anew at every call.
inline auto GetDailyCheckinResponse(int fillCheckinIndex, bool claimTodayReward) {
  return GetMetagameHandlerClient().GetDailyCheckinResponse(GetMinutesTimeZone(), fillCheckinIndex,
                                                            claimTodayReward);
}
// Sends the time zone as above, but has no index to fill in.
inline auto GetCheckinInfo(bool claimTodayReward) {
  return GetMetagameHandlerClient().GetCheckinInfo(GetMinutesTimeZone(), claimTodayReward);
}

inline constexpr auto GetXmasEvent = Forward<&MetagameHandlerClient::GetXmasEvent>;
inline constexpr auto CollectXmasBigReward = Forward<&MetagameHandlerClient::CollectXmasBigReward>;
inline constexpr auto ClaimXmasRewards = Forward<&MetagameHandlerClient::ClaimXmasRewards>;

}  // namespace App
