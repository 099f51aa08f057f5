/*
 * Switches a tab between its chosen and ordinary look through label size and dividing line, then
 * hands over to the base class.
 */
#include "garage/upgrades/customs_store_button.h"

#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(CustomsStoreButton);

void CustomsStoreButton::Select() {
  SetLabelSize(_selectedFontSize);
  _normalLine->SetActive(false);
  StoreBottonButton::Select();
}

void CustomsStoreButton::Deselect() {
  SetLabelSize(_normalFontSize);
  _normalLine->SetActive(true);
  StoreBottonButton::Deselect();
}
