#pragma once

// `InventoryWindow::InventoryTab`. The names are part of the keys of stored settings.
enum class InventoryTab {
  ActivityItems,
  PowerUps,
  Customizations,
  Energies,
  Ammo,
  Pattern,
  Decal,
  VipCoupons
};
