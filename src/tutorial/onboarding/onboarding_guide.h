#pragma once

#include "ui/widget.h"

namespace ui {
class HandTip;
}

// What the first battle draws over its field: arrows to the enemy, and hands that show a beginner
// what to do.
class OnboardingGuide final : public ui::Widget {
 public:
  void ShowArrows(bool left, bool right);
  bool ShowsArrow() const;

  // A hand taps on a control.
  void PointAt(SceneObject& control, std::string text);
  // A hand swipes over the field, to the left or to the right.
  void ShowSwipe(bool right);
  void HideHands();

  SceneObject& JoystickEffect() const { return *_joystickEffect; }
  SceneObject& MoveTipsAnim() const { return *_moveTipsAnim; }
  Image& BlackImage() const { return *_blackImage; }
  // A glow around the whole stick, which comes and goes with `MoveTipsAnim`.
  RectTransform& JoystickTutorialBG() const { return *_joystickTutorialBG; }

 private:
  void Wire(Wiring& w) override;

  Ref<SceneObject> _leftArrow, _rightArrow, _swipeLeft, _swipeRight;
  Ref<SceneObject> _joystickEffect, _moveTipsAnim;
  Ref<RectTransform> _joystickTutorialBG;
  Ref<Image> _blackImage;
  Ref<ui::HandTip> _hand;
  FIELDS(_leftArrow, _rightArrow, _swipeLeft, _swipeRight, _joystickEffect, _moveTipsAnim,
         _joystickTutorialBG, _blackImage, _hand)
};
