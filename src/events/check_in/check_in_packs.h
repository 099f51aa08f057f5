// The pack that each cycle of the seven-day check-in sells once.
#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"

// The packs of the current cycle. The pack at index n is on sale after n check-ins. The list is
// empty if no cycle is running. A pack without a definition is null.
std::vector<Def<PackItemData>> CheckInPacks();
bool IsCheckInPackBought();
