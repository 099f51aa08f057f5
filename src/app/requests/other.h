// VIP and free rewards, the nickname, reports, the captcha and aids for development.
#pragma once

#include "app/clock.h"
#include "app/requests/forward.h"

namespace App {

// A function instead of a Forward constant, because it supplies an argument itself:
// GetMinutesTimeZone is asked anew at each call, so callers pass no time zone and none is stored
// here.
inline auto GetVipLoginPoints() {
  return GetMetagameHandlerClient().GetVipLoginPoints(GetMinutesTimeZone());
}
inline auto GetVipChestClaim() {
  return GetMetagameHandlerClient().GetVipChestClaim(GetMinutesTimeZone());
}
// Forward receives the method as a template argument, and a pointer to a method carries no default
// arguments. A request that needs defaults is therefore written out as a function, as ReportAbuse
// is.
inline constexpr auto GetPlayerStoredData = Forward<&MetagameHandlerClient::GetPlayerStoredData>;
inline constexpr auto ClaimHcRewardCoupon = Forward<&MetagameHandlerClient::ClaimHcRewardCoupon>;
inline constexpr auto ClaimStoreFreeItem = Forward<&MetagameHandlerClient::ClaimStoreFreeItem>;
inline constexpr auto ClaimStoreAdsFreeItem =
    Forward<&MetagameHandlerClient::ClaimStoreAdsFreeItem>;
inline constexpr auto QuellarnRewardState = Forward<&MetagameHandlerClient::QuellarnRewardState>;
inline constexpr auto GetFirstPayResponse = Forward<&MetagameHandlerClient::GetFirstPayResponse>;
void RestorePurchases();

// A new nickname in the profile is not sent by itself.
inline constexpr auto UpdateUserName = Forward<&MetagameHandlerClient::SetUserNickname>;

// Only the offender's id is required; without a reason an empty optional is passed on. The
// metadata is taken by value and moved along, so a caller can move its own in.
inline auto ReportAbuse(UniqueId offenderPublicId, std::optional<AbuseReason> reason = {},
                        Json metadata = {}) {
  return GetMetagameHandlerClient().ReportAbuse(offenderPublicId, reason, std::move(metadata));
}
inline std::string BuildCaptchaHttpUrl() {
  return GetMetagameHandlerClient().BuildCaptchaHttpUrl();
}
inline constexpr auto ClearBotFlag = Forward<&MetagameHandlerClient::ClearBotFlag>;

inline constexpr auto CreateClanGiftCheat = Forward<&MetagameHandlerClient::CreateClanGiftCheat>;
inline constexpr auto CreateClanChestCheat = Forward<&MetagameHandlerClient::CreateClanChestCheat>;

}  // namespace App
