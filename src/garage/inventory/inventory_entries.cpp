/*
 * Opens the inventory, with the tab chosen before the screen appears, and hands its reminder
 * popups to the caller, which has to show them.
 */
#include "garage/inventory/inventory_entries.h"

#include "app/services.h"
#include "garage/inventory/expired/expired_popups.h"
#include "garage/inventory/window/inventory_window.h"
#include "ui/screen_manager.h"

void App::ShowInventoryScreen() {
  ui::Get<InventoryWindow>()->ShowItems();
  ScreenManager()->ShowScreen(Screens::Inventory);
}

void App::ShowInventoryScreen(InventoryTab tab) {
  ui::Get<InventoryWindow>()->SetActiveTab(tab);
  ScreenManager()->ShowScreen(Screens::Inventory);
}

GameScreen::Window* App::InventoryExpiredPopup(ExpiredType type) {
  const auto popup = ui::Get<::InventoryExpiredPopup>();
  // The popup reads its type when it is shown, so it is set beforehand.
  popup->Setup(type);
  return popup.Get();
}

GameScreen::Window* App::InventoryActivityExpiredPopup() {
  return ui::Get<::InventoryActivityExpiredPopup>().Get();
}
