/*
 * Draws a store tab in its selected or plain state, with an optional discount tag.
 */
#include "commerce/store/window/store_botton_button.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "platform/localization/localization_key.h"
#include "ui/theme.h"

REGISTER_COMPONENT(StoreBottonButton);

// A selected tab still takes taps, which lead back to the start of its section.
void StoreBottonButton::ShowSelected(bool selected) {
  // This object's active flag is the only record of the selection; IsSelected reads it back.
  _selectedFace->SetActive(selected);
  _buttonText->SetColor(selected ? Color::White() : *ui::Theme::ColorNamed("silver"));
  _icon->SetColor(Color::White().WithAlpha(selected ? 1 : 0.8f));
}

void StoreBottonButton::SetLabelSize(int size) {
  _buttonText->SetFontSize(size);
  // The lower bound may not exceed the new size: with a minimum of 18, size 14 gives 14 to 14, and
  // size 24 gives 18 to 24.
  _buttonText->SetBestFitRange(std::min(_buttonText->BestFitMin(), size), size);
}

void StoreBottonButton::SetupDiscountTag(const IDiscount* discount) {
  _discountTag->SetActive(discount != nullptr);
  if (discount) _discountText->SetText(discount->Format("store.bonus"));
}
