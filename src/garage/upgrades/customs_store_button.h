#pragma once

#include "commerce/store/window/store_botton_button.h"

// A tab of the upgrades. The chosen one has a larger label, and a line marks off the others.
class CustomsStoreButton final : public StoreBottonButton {
 public:
  void Select() override;
  void Deselect() override;

 private:
  Ref<Image> _normalLine;
  int _normalFontSize = 18, _selectedFontSize = 22;
  FIELDS_AND(StoreBottonButton, _normalLine, _normalFontSize, _selectedFontSize)
};
