#include "garage/tank_list/tank_unlocking_popup.h"

#include "engine/base/pending.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankUnlockingPopup);

void TankUnlockingPopup::UnlockingInfo(const std::shared_ptr<IBuyable>& buyable) {
  Pending("the tank list");
}
