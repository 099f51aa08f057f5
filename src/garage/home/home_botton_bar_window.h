#pragma once

#include "ui/window.h"

// One button that leads on from the first screens: into the garage, or, until the tutorial's
// rewards have been given, into the first battle.
class HomeBottonBarWindow final : public GameScreen::Window {
 public:
  void Next();

 private:
  void Wire(Wiring& w) override;
};
