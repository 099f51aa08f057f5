#include "garage/troop/troop_screens.h"

#include "app/services.h"
#include "app/session.h"
#include "data/tanks/tank_item.h"
#include "engine/base/pending.h"
#include "garage/collection/tank_collection_window.h"
#include "garage/troop/unlock_tank_slot_pop.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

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

bool IsTankStoreAvailable() { return true; }

void ShowTankStore() { ScreenManager()->ShowScreen(Screens::TankStore); }

void ShowUpgradeStore() {
  if (const auto& tank = UserProfile().EquippedTank())
    ui::Get<CustomsStoreWindow>()->Inter(tank->Data());
}

}  // namespace App
