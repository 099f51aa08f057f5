#pragma once

#include "engine/world/component.h"

namespace ui {

// A box that lies over its own window, such as a page's rules. The back key closes the box before
// it leaves the page. A layout writes `"piece": "overlay"`.
class Overlay final : public Component {
 public:
  // Taps the cross of the topmost box in view, or else its last button. False if there is no box.
  static bool CloseIn(const SceneObject& window);
};

}  // namespace ui
