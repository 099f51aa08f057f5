/*
 * Draws the backdrop of a chest opening, a sprite with a tinted glow and switchable rays, and
 * passes taps on its skip button on as an event.
 */
#include "garage/chests/opening/chest_opening_bg_view.h"

#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChestOpeningBGView);

void ChestOpeningBGView::Wire(Wiring& w) {
  w.Click(_skipButton, [this] { SkipTapped.Raise(); });
  w.StartsHidden(_burstLight);
}

void ChestOpeningBGView::Show() {
  SetActive(true);
  Setup(_normalBG, true);
}

void ChestOpeningBGView::Setup(Asset<Sprite> icon, bool skip) {
  _bg->SetSprite(std::move(icon));
  ShowSkipButton(skip);
}

void ChestOpeningBGView::ShowSkipButton(bool shown) { _skipButton->SetActive(shown); }

void ChestOpeningBGView::SetLight(Color color) {
  _glow->SetColor(color);
  // Otherwise the rays of the previous crate would still shine when the next one starts.
  _burstLight->SetActive(false);
}

void ChestOpeningBGView::Flash() { _burstLight->SetActive(true); }
