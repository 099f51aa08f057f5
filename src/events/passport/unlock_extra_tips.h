#pragma once

#include "ui/window.h"

// Tells that the extra track of a battle pass is open.
class UnlockExtraTips final : public GameScreen::Window {
 public:
  // `closed` is called once, when the player has closed the notice.
  void Setup(int category, std::function<void()> closed);

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;

  std::function<void()> _closed;

  Ref<Text> _titleText, _descrpitonText;
  Ref<Image> _icon;
  FIELDS_AND(GameScreen::Window, _titleText, _descrpitonText, _icon)
};
