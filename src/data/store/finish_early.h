// The rules for ending a delivery early. The store and the local server both ask here.
#pragma once

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "engine/time/time_span.h"

class TokenData;

// The hard currency for skipping the rest of a wait. A rest of at most `freeTime` costs nothing.
int CostToFinishEarly(TimeSpan remaining, TimeSpan freeTime);

bool IsPartUpgradeFreeToFinish(UniqueId partUpgrade);
bool IsResearchFreeToFinish(UniqueId tank);
// True for the finish card, and for a card that takes at least the remaining time off.
bool CardEndsWait(const Def<TokenData>& card, TimeSpan remaining);

// A wait at a VIP's speed.
TimeSpan HastenedWait(TimeSpan plainWait, float speed);
