#pragma once

#include "ui/window.h"

// The only button of the first screens. It opens the garage or, until the player has got the
// tutorial's rewards, starts the first battle.
class HomeBottonBarWindow final : public GameScreen::Window {
 public:
  void Next();

 private:
  void Wire(Wiring& w) override;
};
