#pragma once

#include "engine/canvas/controls/control.h"

namespace engine {

class Button : public Control {
 public:
  // `Clicked.Raise()` runs the handlers whatever the button's state.
  Hook<> Clicked;

  // As a finger would: nothing happens unless the button accepts input.
  void Tap();

  void OnPointerClick(const PointerEvent& event) override;
  FIELDS_AND(Control, Clicked)
};

}  // namespace engine
