/*
 * Draws the steps of an offer's progress bar in two kinds: one swaps an empty and a full object,
 * the other recolours its images and can play a grow animation. Setup stores a step's number, and
 * the owning window compares the progress with it to decide whether the step is full.
 */
#include "commerce/offers/bubbles_item.h"

#include "app/services.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "data/chests/chest_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "ui/kit/animate.h"

REGISTER_COMPONENT(BubblesItem);
REGISTER_COMPONENT(BubblesTankItem);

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

void BubblesTankItem::UpdateProgres(bool full, bool playAnimator, float progress) {
  constexpr size_t kBoxes = 4;
  const auto received = App::RemoteOffersManager().ConjoinedOfferDataPackIdsData(
      HandlerResponses::ConjoinedType::Common);
  // With three boxes received, step 4 returns here and keeps its look even if `full` is true;
  // steps 1 to 3 go on.
  if (_progresValue >= kBoxes && received.size() < kBoxes) return;
  // The match is exact, so a progress of 2.5 grows nothing and 3 grows step 3.
  Show(full, playAnimator && progress == _progresValue);
}

void BubblesTankItem::SetLastProgress(bool full) { Show(full, true); }

void BubblesTankItem::Show(bool full, bool grows) {
  _icon->SetColor(full ? _fullChestColor : Color::White());
  _baseIcon->SetColor(full ? _fullBaseColor : Color::White());
  _fullGo->SetActive(full);
  if (grows) ui::Animate(*_fullGo, "grow");
}
