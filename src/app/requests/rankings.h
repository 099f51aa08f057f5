// Other players, and the leaderboards of players and clans.
#pragma once

#include "app/requests/forward.h"

namespace App {

inline constexpr auto GetPublicUserProfile = Forward<&MetagameHandlerClient::GetPublicUserProfile>;
// The client calls this GetBattleHistory, so a search for the name used here does not lead to the
// method.
inline constexpr auto GetUserBattleHistory = Forward<&MetagameHandlerClient::GetBattleHistory>;

// Each constant needs a method with a single address. If the client gets an overload of one of
// these, its name alone no longer settles which is meant, and the line here needs a cast to the
// wanted signature.
inline constexpr auto GetPlayerLeague = Forward<&MetagameHandlerClient::GetPlayerLeague>;
inline constexpr auto GetWeeklyTournament = Forward<&MetagameHandlerClient::GetWeeklyTournament>;
inline constexpr auto GetBestPlayersLocale = Forward<&MetagameHandlerClient::GetBestPlayersLocale>;
inline constexpr auto GetBestPlayers = Forward<&MetagameHandlerClient::GetBestPlayers>;
inline constexpr auto GetPlayerInLeague = Forward<&MetagameHandlerClient::GetPlayerInLeague>;
inline constexpr auto GetPlayerInWeeklyTournament =
    Forward<&MetagameHandlerClient::GetPlayerInWeeklyTournament>;
inline constexpr auto GetPlayerInBestPlayers =
    Forward<&MetagameHandlerClient::GetPlayerInBestPlayers>;
inline constexpr auto GetPlayerInBestPlayersByLocale =
    Forward<&MetagameHandlerClient::GetPlayerInBestPlayersByLocale>;
inline constexpr auto GetPlayersInfosRanking =
    Forward<&MetagameHandlerClient::GetPlayersInfosRanking>;

// What the rest of the program calls clans goes by the name of legions in these methods.
inline constexpr auto GetTopLegions = Forward<&MetagameHandlerClient::GetTopLegions>;
inline constexpr auto GetLegionsInfosRanking =
    Forward<&MetagameHandlerClient::GetLegionsInfosRanking>;
inline constexpr auto GetPlayerLegionInBestLegions =
    Forward<&MetagameHandlerClient::GetPlayerLegionInBestLegions>;

}  // namespace App
