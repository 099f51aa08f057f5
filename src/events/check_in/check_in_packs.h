// The pack that each cycle of the seven-day check-in sells once.
#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"

// The present cycle's packs: the one at position n is on sale after n check-ins. The list is empty
// without a cycle, and an unknown pack is empty.
std::vector<Def<PackItemData>> CheckInPacks();
bool IsCheckInPackBought();
