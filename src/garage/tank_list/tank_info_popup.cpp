#include "garage/tank_list/tank_info_popup.h"

#include "engine/base/pending.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankInfoPopup);

void TankInfoPopup::SetUp(const Def<TankData>& tank) { Pending("the tank list"); }
