#pragma once

#include "engine/world/component.h"

namespace ui {

// Hides its object at the next tap, wherever that is. A layout writes `"piece": "tip"` for a speech
// bubble that explains something.
class ClosesAtNextTap final : public Component {
  void OnEnabled() override { _isTapped = false; }
  void OnFrame() override;

  bool _isTapped = false;
};

}  // namespace ui
