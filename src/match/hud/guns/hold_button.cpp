/*
 * Wraps Button's press handling to raise Held, and turns a drag that ends inside the rectangle
 * into a tap.
 */
#include "match/hud/guns/hold_button.h"

#include "battle/input/touch_drag.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(HoldButton);

void HoldButton::OnCreated() {
  Button::OnCreated();
  Object().tag = TouchDrag::kDontIgnoreDrag;
}

void HoldButton::OnPointerDown(const PointerEvent& event) {
  Button::OnPointerDown(event);
  if (IsPressed()) Held.Raise(true);
}

void HoldButton::OnPointerUp(const PointerEvent& event) {
  // IsPressed is asked before the base class handles the release.
  if (IsPressed()) Held.Raise(false);
  Button::OnPointerUp(event);
}

void HoldButton::OnEndDrag(const PointerEvent& event) {
  if (Rectangle().ContainsScreenPoint(event.position)) Tap();
}
