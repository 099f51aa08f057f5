#include "garage/troop/troop_screens.h"

#include "engine/base/pending.h"
#include "garage/troop/unlock_tank_slot_pop.h"

namespace App {

using engine::Pending;

bool IsTroopEditorAvailable() {
  Pending("the troop editor");
  return {};
}

void ShowTroopEditor() { Pending("the troop editor"); }

bool TroopEditorHasTanks() {
  Pending("the troop editor");
  return {};
}

void EquipTankRefreshList() { Pending("the troop editor"); }

void SaveTankEquipped() { Pending("the troop editor"); }

void ShowLockedSlotPopup(int slot) { UnlockTankSlotPop::Open(slot); }

bool IsTankStoreAvailable() {
  Pending("the troop editor");
  return {};
}

void ShowTankStore() { Pending("the troop editor"); }

void ShowUpgradeStore() { Pending("the troop editor"); }

}  // namespace App
