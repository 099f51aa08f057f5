// Rewards that cost nothing: the VIP's, the store's free items, coupons and gifts.
#pragma once

#include "app/clock.h"
#include "app/requests/forward.h"

namespace App {

inline auto GetVipLoginPoints() {
  return GetMetagameHandlerClient().GetVipLoginPoints(GetMinutesTimeZone());
}
inline auto GetVipChestClaim() {
  return GetMetagameHandlerClient().GetVipChestClaim(GetMinutesTimeZone());
}

inline constexpr auto ClaimHcRewardCoupon = Forward<&MetagameHandlerClient::ClaimHcRewardCoupon>;
inline constexpr auto ClaimStoreFreeItem = Forward<&MetagameHandlerClient::ClaimStoreFreeItem>;
inline constexpr auto ClaimStoreAdsFreeItem =
    Forward<&MetagameHandlerClient::ClaimStoreAdsFreeItem>;
inline constexpr auto QuellarnRewardState = Forward<&MetagameHandlerClient::QuellarnRewardState>;

// Adds the drone to the inventory when the server has granted it.
void GiveFreeDrone();
inline void FixedTankRewards() { GetMetagameHandlerClient().FixedTankGiveReward(); }

}  // namespace App
