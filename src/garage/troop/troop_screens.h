// What the garage's home needs of the troop editor and of the pages that sell tanks.
#pragma once

namespace App {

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
