// What the VIP club needs of the windows that list the player's coupons.
#pragma once

#include "ui/fwd.h"

namespace App {

// Null while there is no such window. Every entry to it then stays hidden.
GameScreen::Window* CouponsListWindow();
// Shows the inventory on its tab of VIP coupons.
void ShowVipCouponsInInventory();

}  // namespace App
