/*
 * Fills a card from an ItemLook. A lock reason wins over the rest: it hides the rays, the note and
 * the price, and brings up the cover.
 */
#include "ui/kit/item_card.h"

#include "engine/world/component_class.h"
#include "ui/kit/labels.h"

namespace ui {

REGISTER_COMPONENT(ItemCard);

void ItemCard::Show(const ItemLook& item) {
  const bool isLocked = !item.lockReason.empty();
  _face->SetColor(ColorOf(item.rarity));
  _rays->SetActive(item.rarity >= Rarity::Epic && !isLocked);
  _name->SetText(item.title);
  ShowOrHide(*_picture, item.picture);
  ShowOrHide(*_note, isLocked ? "" : item.note);
  _price->SetActive(item.price && !isLocked);
  // An item without a price has nothing to read here, and its button is already hidden.
  if (item.price) _price->Show(*item.price);
  _ribbon->ShowPercent(item.discountPercent);
  _lock->Show(item.lockReason);
  _timer->SetActive(false);
  _dot->Show(false);
}

void ItemCard::SetSelected(bool selected) { _selection->SetActive(selected); }

Ref<Button> ItemCard::AsButton() { return &Object().GetOrAddComponent<Button>(); }

}  // namespace ui
