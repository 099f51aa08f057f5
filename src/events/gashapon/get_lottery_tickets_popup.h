#pragma once

#include "ui/window.h"

// Tells where the tickets of the lucky wheel come from.
class GetLotteryTicketsPopup final : public GameScreen::Window {
 public:
  void Show() override;
  void GoToStroe();
  void GoToPass();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  // The pass counts only while it runs and brings tickets.
  void CheckPass();

  Ref<Text> _held;
  Ref<SceneObject> honourWarGo;
  Ref<Button> _storeButton, _passButton;
  FIELDS_AND(GameScreen::Window, _held, honourWarGo, _storeButton, _passButton)
};
