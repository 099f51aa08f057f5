// The clan's store and its cards.
#pragma once

#include "app/requests/forward.h"

namespace App {

// `Forward` accepts a member function that is neither const nor overloaded. An operation that
// becomes const no longer matches the `Forwarder` specialization, and one that gains an overload
// leaves its address ambiguous. Either change stops these lines from compiling.
inline constexpr auto GetClanStore = Forward<&MetagameHandlerClient::GetClanStore>;
inline constexpr auto GetClanStoreConfig = Forward<&MetagameHandlerClient::GetClanStoreConfig>;
inline constexpr auto GetClanPackBoxs = Forward<&MetagameHandlerClient::GetClanPackBoxs>;
inline constexpr auto ClaimClanPackBox = Forward<&MetagameHandlerClient::ClaimClanPackBox>;
inline constexpr auto BuyClanItem = Forward<&MetagameHandlerClient::BuyClanItem>;
inline constexpr auto BuyClanCard = Forward<&MetagameHandlerClient::BuyClanCard>;
inline constexpr auto GetAllClanCards = Forward<&MetagameHandlerClient::GetAllClanCards>;
inline constexpr auto GetClanUserCards = Forward<&MetagameHandlerClient::GetClanUserCards>;
// An argument that the operation takes by value is moved on by the forwarder, so passing through
// it adds a move and not a second copy.
inline constexpr auto SetClanUserCard = Forward<&MetagameHandlerClient::SetClanUserCard>;
inline constexpr auto GetClanMissionIndex = Forward<&MetagameHandlerClient::GetClanMissionIndex>;
inline constexpr auto GetClanDiscountChestData =
    Forward<&MetagameHandlerClient::GetClanDiscountChestData>;

}  // namespace App
