#pragma once

#include "core/fwd.h"
#include "engine/json/json.h"
#include "engine/math/random.h"

namespace LocalServer {

// Gives a new player's record what so many battles bring: statistics, level, rank, league, money,
// and upgraded tanks with the best of them in the troop. The newest tank that the rank unlocks is
// left to be bought. A `skill` of 1 is that of an average player.
void WriteCareer(Json& record, int battles, float skill, Random& random);

}  // namespace LocalServer
