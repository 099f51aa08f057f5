/*
 * Switches the arrows and hands drawn over the first battle's field. Of the tap hand and the two
 * swipe hands at most one is shown, since the methods that show one hide all three first, while
 * the arrows are switched on their own.
 */
#include "tutorial/onboarding/onboarding_guide.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "ui/kit/pointers.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(OnboardingGuide);

void OnboardingGuide::Wire(Wiring& w) {
  w.StartsHidden(_leftArrow, _rightArrow, _swipeLeft, _swipeRight, _joystickEffect, _moveTipsAnim,
                 _blackImage);
}

void OnboardingGuide::ShowArrows(bool left, bool right) {
  _leftArrow->SetActive(left);
  _rightArrow->SetActive(right);
}

bool OnboardingGuide::ShowsArrow() const {
  // Looks at the whole hierarchy, so an arrow under a hidden guide does not count.
  return _leftArrow->ActiveInHierarchy() || _rightArrow->ActiveInHierarchy();
}

void OnboardingGuide::PointAt(SceneObject& control, std::string text) {
  HideHands();
  _hand->PointAt(RectOf(control), std::move(text));
}

void OnboardingGuide::ShowSwipe(bool right) {
  HideHands();
  (right ? _swipeRight : _swipeLeft)->SetActive(true);
}

void OnboardingGuide::HideHands() {
  _hand->Hide();
  _swipeLeft->SetActive(false);
  _swipeRight->SetActive(false);
}
