// What the action panel sells, and what it shows for it.
#pragma once

// `BuyButtonWindow::BuyRegionVeding`.
enum class BuyRegionVeding { None, Tank, Decal, Pattern, Upgrade, Drone, Trail, ClanCard };

// `BuyButtonWindow::BuyRegionStates`.
enum class BuyRegionStates {
  Buy,
  Equip,
  Equipped,
  WaitingDelivery,
  Claim,
  MaxedUpgrade,
  Locked,
  BuyAndReplace,
  BuyAndRemove,
  Replace,
  Remove,
  ActivityLocked,
  VIPLocked,
  FunctionLocked,
  AccessoryWeaponLock,
  ClanCardUnlock,
  None = 999
};
