#pragma once

#include "ui/fwd.h"

namespace GameScreen {

// For a window that only shows something for a moment, lies over all others and lets taps through,
// such as the badge of a small reward.
struct IPassingWindow {
  virtual ~IPassingWindow() = default;
};

bool IsPassing(const UIScreen& screen);
// The screen that the player sees and leaves: the top one, not counting passing windows. Null while
// no screen is shown.
UIScreen* ScreenInUse(const ScreenManager& screens);

}  // namespace GameScreen
