#pragma once

#include "ui/window.h"

// Shows the player's energy and the ways to get more.
class OutOfEnergy final : public GameScreen::Window {
 public:
  // Whether the timer counts to the next point of energy, and not to the third.
  void SetOneBar(bool oneBar) { _oneBar = oneBar; }

 private:
  bool _oneBar = false;
};
