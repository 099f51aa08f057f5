#pragma once

// The screen that shows the four chest slots. `ui::Get<SupplyBoxesScreen>()` finds it.
#include "ui/window.h"

class SupplyBoxesScreen final : public GameScreen::Window {
 public:
  // Each shows the screen. `ViewBox` then opens the popup of that slot.
  void ViewBox(int box);
  void Overview();
};
