/*
 * Keeps the look of the tower's button in step with the tower's metadata and opens the entry popup
 * on a tap. Each metadata refresh runs ShowPrice, which hands the entry cost to Setup. Setup
 * switches between the free look and the price, and the dot it sets is also what HasReward reads.
 */
#include "events/tower_of_fortune/tower_right_bar_button.h"

#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/tower_of_fortune/tower_entry_popup.h"
#include "events/tower_of_fortune/tower_of_fortune_controller.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TowerOfFortuneRightBarButton);

void TowerOfFortuneRightBarButton::Wire(Wiring& w) {
  w.OwnClick(&TowerOfFortuneRightBarButton::OnClick);
  w.StartsHidden(_lightEffect);
}

void TowerOfFortuneRightBarButton::OnCreated() {
  App::TowerOfFortuneManager().TowerOfFortuneMetadataRefreshed.Bind(
      this, &TowerOfFortuneRightBarButton::ShowPrice);
}

bool TowerOfFortuneRightBarButton::CanShow() const {
  return RightBarButton::CanShow() && App::TowerOfFortuneManager().IsOpen();
}

void TowerOfFortuneRightBarButton::ShowPrice() {
  // Without metadata the button keeps its last look.
  if (const auto& metadata = App::TowerOfFortuneManager().Metadata()) Setup(metadata->entryCost);
}

void TowerOfFortuneRightBarButton::Setup(int price) {
  const auto& metadata = App::TowerOfFortuneManager().Metadata();
  // An open run wins over the price: with a price of 50 and a run going on, the button shows the
  // text for going on, not 50.
  const bool goesOn = metadata && metadata->isThereSomeTofActive, isFree = goesOn || price == 0;
  _freeEntryText->SetActive(isFree);
  _freeEntryText->SetText((goesOn ? _goOnKey : _freeKey).GetLocalized());
  _dot->SetActive(isFree);
  _price->SetActive(!isFree);
  _priceText->SetText(std::to_string(price));
}

void TowerOfFortuneRightBarButton::ShowLightEffect(bool shown) { _lightEffect->SetActive(shown); }

void TowerOfFortuneRightBarButton::OnClick() {
  auto* tower = App::Find<TowerOfFortuneController>();
  // Without a controller or its popup, the tap does nothing, not even a sound.
  if (!tower || !tower->Entrypopupwindow()) return;
  ui::Sounds().PlayPopUpOpen();
  tower->Entrypopupwindow()->Append();
}
