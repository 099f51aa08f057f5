#pragma once

#include "data/fwd.h"
#include "ui/window.h"

// All about one tank: its history, its figures with all upgrades, and its skills.
class TankInfoPopup final : public GameScreen::Window {
 public:
  // Before the popup is appended.
  void SetUp(const Def<TankData>& tank);
};
