/*
 * Forwards short calls to the screen manager or to the window concerned, so that callers need not
 * include those windows' headers. Apart from the event that PerWorld holds, nothing is kept here.
 */
#include "garage/troop/troop_screens.h"

#include "app/per_world.h"
#include "app/services.h"
#include "app/session.h"
#include "data/tanks/tank_item.h"
#include "garage/collection/tank_collection_window.h"
#include "garage/troop/unlock_tank_slot_pop.h"
#include "garage/troop_editor/tank_troop_editor.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

namespace App {

// The function passes itself as the template argument, which sets its event apart from others of
// the same type.
Event<>& TankTroop() { return PerWorld<TankTroop>(); }

void ShowTroopEditor() { ScreenManager()->ShowScreen(Screens::TankTroop); }

bool TroopEditorHasTanks() { return ui::Get<TankTroopEditor>()->ListItemCount() > 0; }

void EquipTankRefreshList() { ui::Get<TankTroopEditor>()->EquipTankRefreshList(); }

void ShowLockedSlotPopup(int slot) { UnlockTankSlotPop::Open(slot); }

void ShowTankStore() { ScreenManager()->ShowScreen(Screens::TankStore); }

void ShowUpgradeStore() {
  // Without an equipped tank there is nothing to customise, so no window opens.
  if (const auto& tank = UserProfile().EquippedTank())
    ui::Get<CustomsStoreWindow>()->Inter(tank->Data());
}

}  // namespace App
