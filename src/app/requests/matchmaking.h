// The searches for a battle. The room itself comes with `BattleStart`.
#pragma once

#include "app/requests/forward.h"
#include "metagame/session/room_info.h"

namespace App {

// The searches keep the separate parameter lists of their client operations. One can stand in for
// another behind a common function pointer just when their signatures are the same.
inline constexpr auto FindMatch = Forward<&MetagameHandlerClient::FindMatch>;
inline constexpr auto FindPartyMatch = Forward<&MetagameHandlerClient::FindPartyMatch>;
inline constexpr auto FindTournamentMatch = Forward<&MetagameHandlerClient::FindTournamentMatch>;
inline constexpr auto FindChampionshipMatch =
    Forward<&MetagameHandlerClient::FindChampionshipMatch>;
inline constexpr auto FindTeamMatch = Forward<&MetagameHandlerClient::FindTeamMatch>;
inline constexpr auto FindBountyWarMatch = Forward<&MetagameHandlerClient::FindBountyWarMatch>;
inline constexpr auto GetRoomServerIps = Forward<&MetagameHandlerClient::GetRoomServerIps>;

}  // namespace App
