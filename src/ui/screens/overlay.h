#pragma once

#include "engine/canvas/events/pointer_handlers.h"
#include "engine/world/component.h"

namespace ui {

// A box that lies over its own window, such as a page's rules. A tap beside the box closes it, and
// so does the back key before it leaves the page. A layout writes `"piece": "overlay"`.
class Overlay final : public Component, public IPressHandler {
 public:
  // Closes the topmost box in view. False if there is none.
  static bool CloseIn(const SceneObject& window);

  void OnPointerClick(const PointerEvent& event) override;

 private:
  // Taps its cross, or else its last button. False without one.
  bool Close();
};

}  // namespace ui
