/*
 * Carries out the drag of a tank's card: the start picks the tank and shows the clone, each move
 * brings the clone to the pointer, and the end hides it and looks for a slot below the pointer.
 * The tank found at the start is kept in tankItem for the drop.
 */
#include "garage/bottom_bar/dry_controller_tank_item.h"

#include "app/services.h"
#include "app/session.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/troop/tank_troop_index.h"
#include "profile/local_profile.h"

REGISTER_COMPONENT(DryControllerTankItem);

void DryControllerTankItem::OnBeginDrag(const PointerEvent& event) {
  // The card of an empty slot is hidden and has no tank. It must be found as well, or the tank that
  // was dragged last would be taken.
  const TroopTankCard* card =
      Object().GetComponentInChildren<TroopTankCard>(Search::IncludeInactive);
  tankItem = card ? card->Tank() : itemClone ? itemClone->Tank() : nullptr;
  if (!itemClone || !tankItem) return;
  itemClone->SetActive(true);
  itemClone->Setup(tankItem);
  // Places the clone at once, so that it does not show at its old position until the pointer
  // moves.
  OnDrag(event);
}

void DryControllerTankItem::OnDrag(const PointerEvent& event) {
  if (!itemClone) return;
  RectTransform& clone = RectOf(*itemClone);
  // The pointer's place is measured from the clone itself and added as an offset. A clone at (100,
  // 40) with the pointer at local (15, 5) moves to (115, 45).
  clone.SetAnchoredPosition(clone.AnchoredPosition() + clone.ScreenToLocal(event.position));
}

void DryControllerTankItem::OnEndDrag(const PointerEvent& event) {
  if (itemClone) itemClone->SetActive(false);
  if (!tankItem || !GetComponent<TankTroopIndex>()) return;
  User::LocalProfile& profile = App::UserProfile();
  for (const auto& slot : World::Current().FindAll<TankTroopIndex>()) {
    // Passes over the slot the drag came from, hidden slots, those not under the pointer, and
    // indexes beyond the equipped tanks. The first slot left takes the drop.
    if (&slot->Object() == &Object() || !slot->ActiveInHierarchy() ||
        !RectOf(*slot).ContainsScreenPoint(event.position) ||
        slot->_index >= std::ssize(profile.EquippedTanks())) {
      continue;
    }
    profile.ChangeEquippedTankByIndex(slot->_index);
    return App::GarageControllers()->GarageTankSelectController()->SelectTank(tankItem);
  }
}
