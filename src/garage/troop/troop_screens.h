// What the garage's home needs of the troop editor and of the pages that sell tanks.
#pragma once

namespace App {

// The entries to the editor stay hidden while this is false.
bool IsTroopEditorAvailable();
void ShowTroopEditor();
// Whether the editor lists any tank that could join the troop.
bool TroopEditorHasTanks();
// The editor lists its tanks anew.
void EquipTankRefreshList();
// The editor remembers the troop, to restore it after a visit to the upgrades.
void SaveTankEquipped();
// Appends the popup that tells how a locked slot is opened.
void ShowLockedSlotPopup(int slot);
// The entries to the collection of tanks stay hidden while this is false.
bool IsTankStoreAvailable();
void ShowTankStore();
void ShowUpgradeStore();

}  // namespace App
