// What an instant respawn costs, in hard currency. The client shows it, and the room charges it.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"

// `earlier` is the number of instant respawns that the player has bought in this battle.
int InstantRespawnPrice(int earlier, int usableTanks);
bool IsInstantRespawnFree(const Def<RankData>& rank, bool bountyWar);
