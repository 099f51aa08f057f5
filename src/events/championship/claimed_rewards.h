#pragma once

#include "metagame/records/competition/championship.h"

// What a bounty war pays beside its chests, as the contents of one more chest.
HandlerResponses::ChestRewards RewardsBesideChests(
    const HandlerResponses::ChampionshipClaimResult& result);
