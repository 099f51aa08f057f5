#include "commerce/offers/bubbles_item.h"

#include "data/chests/chest_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(BubblesItem);

void BubblesItem::Setup(int index) {
  if (_icon && _chestData) _icon->SetSprite(_chestData->Thumbnail());
  _progresValue = static_cast<float>(index);
}

void BubblesItem::SetLook(const Asset<Sprite>& empty, const Asset<Sprite>& full) {
  _emptyGo->GetComponent<Image>()->SetSprite(empty);
  _fullGo->GetComponent<Image>()->SetSprite(full);
}

void BubblesItem::SetHighlighted(bool highlighted) { _highlight->SetActive(highlighted); }

void BubblesItem::UpdateProgres(bool full) {
  _fullGo->SetActive(full);
  _emptyGo->SetActive(!full);
}
