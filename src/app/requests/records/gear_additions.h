// Puts gear that was bought or granted into the player's inventory, each piece on a private copy of
// its definition.
#pragma once

#include <memory>

#include "data/fwd.h"
#include "metagame/records/user/owned.h"

// These replace an item that only stands for the definition. A piece that is held already, or whose
// definition is unknown, adds nothing.
void AddDecalToInventory(const HandlerResponses::UserDecal& piece);
void AddPatternToInventory(const HandlerResponses::UserPattern& piece);
void AddDroneToInventory(const HandlerResponses::UserDrone& piece);
void AddTrailToInventory(const HandlerResponses::UserTrail& piece);

// The piece takes this item's place. Null changes nothing.
void AddDecal(const std::shared_ptr<TankDecalItem>& decal,
              const HandlerResponses::UserDecal& piece);
void AddPattern(const std::shared_ptr<TankPatternItem>& pattern,
                const HandlerResponses::UserPattern& piece);
void AddDrone(const std::shared_ptr<DroneItem>& drone, const HandlerResponses::UserDrone& piece);
void AddTrail(const std::shared_ptr<TankTrailItem>& trail,
              const HandlerResponses::UserTrail& piece);

enum class TankDroneType { Predator, Pterosaur_1X, Falcon_T, Pterosaur_Y, Blackwindow };
// A new item; null when the catalogue lacks that drone.
std::shared_ptr<DroneItem> GetTankDroneData(TankDroneType type);
