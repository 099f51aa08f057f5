#pragma once

#include <memory>

#include "data/fwd.h"
#include "ui/window.h"

// Tells what a locked tank or item requires, and leads to where each requirement is met.
class TankUnlockingPopup final : public GameScreen::Window {
 public:
  // Before the popup is appended.
  void UnlockingInfo(const std::shared_ptr<IBuyable>& buyable);
};
