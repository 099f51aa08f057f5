// What an entry of the consumable inventory stands for, and what using it up brings.
#pragma once

#include <memory>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "metagame/records/fwd.h"
#include "profile/fwd.h"

class TimedGearItem;

namespace HandlerResponses {

// A private copy of the entry's definition, with the entry's duration; none for an entry of another
// kind. An entry without a duration takes the definition's whole hours.
Def<TankCustomsData> GetInventoryCustomData(UserInventoryItem& entry);
Def<DronePowerUpData> GetInventoryDroneData(UserInventoryItem& entry);
Def<TankTrailData> GetInventoryTrailData(UserInventoryItem& entry);

// Null for an entry that is no decal, pattern, drone or trail.
std::shared_ptr<TimedGearItem> CreateGearItem(UserInventoryItem entry);

// Takes over the free energy, and of each kind of gear the piece that the record names as active.
// One of the same definition as `consumed`, which may be null, runs for that one's time from now.
void ApplyConsumption(const UserProfile& record, const TimedGearItem* consumed,
                      User::LocalProfile& profile);

}  // namespace HandlerResponses
