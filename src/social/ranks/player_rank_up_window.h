#pragma once

#include "ui/window.h"

// Celebrates the player's new rank in the garage. The profile has paid its rewards already.
class PlayerRankUpWindow final : public GameScreen::Window {
 public:
  void Show() override;
};
