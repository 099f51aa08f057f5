#pragma once

#include "ui/window.h"

class MajorRankupPopup;

// Celebrates the player's new rank in the garage. The profile has paid its rewards already.
class PlayerRankUpWindow final : public GameScreen::Window {
 public:
  // Whether the next celebration is for a new rank, for a new level, or for one after the other.
  void Setup(bool rank, bool level);
  void Show() override;

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;

  bool _levelOnly = false, _celebrated = false;
  Ref<MajorRankupPopup> _majorRankUpPopup;
  FIELDS_AND(GameScreen::Window, _majorRankUpPopup)
};
