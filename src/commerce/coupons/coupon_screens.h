// What the VIP club needs of the inventory.
#pragma once

namespace App {

// Shows the inventory on its tab of VIP coupons.
void ShowVipCouponsInInventory();

}  // namespace App
