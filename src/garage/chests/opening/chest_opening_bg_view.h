#pragma once

#include "engine/canvas/graphics/sprite.h"
#include "engine/world/event.h"
#include "ui/widget.h"

// The background behind an opening crate, with the button that skips the opening.
class ChestOpeningBGView final : public ui::Widget {
 public:
  Event<> SkipTapped;

  // Shows the normal background and the button.
  void Show();
  void Dismiss() { SetActive(false); }
  void Setup(Asset<Sprite> icon, bool skip);
  void ShowSkipButton(bool shown);
  // Tints the glow behind the crate, and takes the rays away until the next `Flash`.
  void SetLight(Color color);
  void Flash();

 private:
  void Wire(Wiring& w) override;

  Asset<Sprite> _normalBG = "ui/surfaces/page";
  Ref<Image> _bg, _glow;
  Ref<SceneObject> _burstLight;
  Ref<Button> _skipButton;
  FIELDS(_normalBG, _bg, _glow, _burstLight, _skipButton)
};
