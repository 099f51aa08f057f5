// The rules for ending a delivery early. The store and the local server both ask here.
#pragma once

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "engine/time/time_span.h"
#include "metagame/records/game_data/game.h"

struct Catalogue;
class TankData;
class TokenData;

// The hard currency for skipping the rest of a wait. A rest of at most `freeTime` costs nothing.
int CostToFinishEarly(TimeSpan remaining, TimeSpan freeTime);

// The part upgrades that can be finished for free: all of a tier's tanks, and those of single tanks
// up to a level.
std::vector<UniqueId> PartUpgradesFreeToFinish(
    const Catalogue& catalogue, std::span<const int> tiers,
    std::span<const HandlerResponses::Metagame::TankFreeSpeedElement> tanks,
    const std::function<int(const TankData&)>& tierOf);
bool IsPartUpgradeFreeToFinish(UniqueId partUpgrade);
bool IsResearchFreeToFinish(UniqueId tank);
// True for the finish card, and for a card that takes at least the remaining time off.
bool CardEndsWait(const Def<TokenData>& card, TimeSpan remaining);

// A wait at a VIP's speed.
TimeSpan HastenedWait(TimeSpan plainWait, float speed);
