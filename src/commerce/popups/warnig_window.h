#pragma once

#include "ui/window.h"

class StoreListItem;

// Asks the player to confirm taking a free item of the store.
class WarnigWindow final : public GameScreen::Window {
 public:
  using Window::Show;
  // Only remembers the card that asks; the caller then appends the window.
  void Show(StoreListItem& storeListItem);
  void Confirm();

 private:
  void Wire(Wiring& w) override;

  Ref<StoreListItem> _storelist;

  Ref<Image> _picture;
  FIELDS_AND(GameScreen::Window, _picture)
};
