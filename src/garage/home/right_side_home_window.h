#pragma once

#include "ui/kit/marks.h"
#include "ui/window.h"

class TankCustomsItem;

// Beside the tank on the home screen: the pattern and the decal that it wears, and how long they
// last.
class RightSideHomeWindow final : public GameScreen::Window {
 public:
  void UpdateCustomsInfo();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;

  Ref<Button> _patternExpiration, _decalExpiration;
  Ref<Image> _pattern, _decal;
  Ref<ui::TimerChip> _patternExpirationText, _decalExpirationText;
  FIELDS_AND(GameScreen::Window, _patternExpiration, _decalExpiration, _pattern, _decal,
             _patternExpirationText, _decalExpirationText)
};
