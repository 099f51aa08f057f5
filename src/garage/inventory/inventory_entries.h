// The ways from the garage's home into the inventory, and its reminders.
#pragma once

#include "ui/fwd.h"

enum class ExpiredType { None, Equipped, Inventory };

namespace App {

// Shows the inventory on its tab of items. Ask `InventoryNotification::IsAvailable()` first.
void ShowInventoryScreen();
// The popup that lists what has expired, set to this type. Both are null without an inventory.
GameScreen::Window* InventoryExpiredPopup(ExpiredType type);
GameScreen::Window* InventoryActivityExpiredPopup();

}  // namespace App
