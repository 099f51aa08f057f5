#pragma once

#include "app/managers.h"
#include "ui/window.h"

// Reminds a player with a negative balance, once in the garage's life.
class DebtController final : public Component {
 public:
  void Check();
  void OpenStore();
  void Close();

 private:
  bool _shown = false;
};

// Asks the player to settle the debt in the store. A feature that refuses an action because of the
// debt appends this window.
class DebtPopUpWindow final : public GameScreen::Window {
 public:
  void Back() override;
  void ShowStore();

 private:
  void Wire(Wiring& w) override;
};
