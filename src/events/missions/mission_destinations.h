// Opens the page on which a mission can be advanced. Mission definitions call this through their
// host.
#pragma once

#include "data/fwd.h"
#include "data/missions/mission_destination.h"

namespace App {

// Does nothing outside the menus, and while the player may not leave the screen.
void GoToDestination(MissionDestination destination, int trigger);
// Whether the tank has an upgrade on this tab that the player can buy.
bool CanUpgradeAt(const TankItem& tank, UpgradeTab tab);
// Chooses and equips the tank of this slot, and opens its upgrades.
void OpenUpgradeStoreAt(int slot, UpgradeTab tab);

}  // namespace App
