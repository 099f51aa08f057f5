/*
 * Remembers the store card that asks for a free item, shows its picture, and confirms the item on
 * that card once the player agrees.
 */
#include "commerce/popups/warnig_window.h"

#include "app/services.h"
#include "commerce/store/cards/store_list_item.h"
#include "engine/canvas/graphics/image.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(WarnigWindow);

void WarnigWindow::Wire(Wiring& w) {
  w.Control("Confirm", &WarnigWindow::Confirm);
  w.Control("Cancel", &WarnigWindow::Back);
}

void WarnigWindow::Show(StoreListItem& storeListItem) {
  _storelist = &storeListItem;
  if (const auto& pack = storeListItem.Item()) _picture->SetSprite(pack->Sprite());
}

void WarnigWindow::Confirm() {
  // Emptying the field first means that a second tap finds no card and confirms nothing.
  const Ref<StoreListItem> card = std::exchange(_storelist, nullptr);
  App::ScreenManager()->Close(this);
  if (card) card->ConfirmFree();
}
