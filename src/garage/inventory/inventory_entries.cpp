#include "garage/inventory/inventory_entries.h"

#include "engine/base/pending.h"

void App::ShowInventoryScreen() { Pending("the inventory window"); }

GameScreen::Window* App::InventoryExpiredPopup(ExpiredType type) {
  Pending("the inventory window");
  return nullptr;
}

GameScreen::Window* App::InventoryActivityExpiredPopup() {
  Pending("the inventory window");
  return nullptr;
}
