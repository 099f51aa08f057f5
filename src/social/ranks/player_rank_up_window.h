#pragma once

#include "ui/window.h"

class MajorRankupPopup;

// Celebrates the player's new rank in the garage. The profile has paid its rewards already.
class PlayerRankUpWindow final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;

  bool _celebrated = false;
  Ref<MajorRankupPopup> _majorRankUpPopup;
  FIELDS_AND(GameScreen::Window, _majorRankUpPopup)
};
