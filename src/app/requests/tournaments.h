// The player's tournaments.
#pragma once

#include "app/requests/forward.h"

namespace App {

inline constexpr auto GetTournaments = Forward<&MetagameHandlerClient::GetTournaments>;
inline constexpr auto EnterTournament = Forward<&MetagameHandlerClient::EnterTournament>;
inline constexpr auto CollectTournamentRewards =
    Forward<&MetagameHandlerClient::CollectTournamentRewards>;

// Fetches them into the profile; a failure leaves it as it is.
void UpdateTournaments();

}  // namespace App
