#pragma once

#include <vector>

#include "metagame/records/competition/championship.h"

// All that a claim has paid, as contents of chests: what the player is shown, and what is booked.
std::vector<HandlerResponses::ChestRewards> ClaimedRewards(
    const HandlerResponses::ChampionshipClaimResult& result);
