// The ways from the garage's home into the inventory, and its reminders.
#pragma once

#include "profile/inventory/inventory_tab.h"
#include "ui/fwd.h"

enum class ExpiredType { None, Equipped, Inventory };

namespace App {

// Shows the inventory on the tab that has something new, or on this one.
void ShowInventoryScreen();
void ShowInventoryScreen(InventoryTab tab);
// The popup that lists what has expired, set to this type.
GameScreen::Window* InventoryExpiredPopup(ExpiredType type);
GameScreen::Window* InventoryActivityExpiredPopup();

}  // namespace App
