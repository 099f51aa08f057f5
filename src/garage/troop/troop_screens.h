// What the garage's home needs of the troop editor and of the pages that sell tanks.
#pragma once

#include "engine/world/event.h"

namespace App {

// For scenes that change the troop. Nothing else raises it.
Event<>& TankTroop();

void ShowTroopEditor();
// Whether the editor lists any tank that could join the troop.
bool TroopEditorHasTanks();
// The editor lists its tanks anew.
void EquipTankRefreshList();
// Appends the popup that tells how a locked slot is opened.
void ShowLockedSlotPopup(int slot);
void ShowTankStore();
void ShowUpgradeStore();

}  // namespace App
