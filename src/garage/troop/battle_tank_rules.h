#pragma once

#include <optional>
#include <vector>

#include "ui/window.h"

// Tells how a battle's rewards grow with the number of tanks in the troop.
class BattleTankRules final : public GameScreen::Window {
 public:
  // The multiplier of the score for a troop of this size, if it has one.
  static std::optional<float> BonusFor(int tanks);

  void Show() override;
  void InitializeTankGain();

 private:
  std::vector<Ref<Text>> _texts;
  FIELDS_AND(GameScreen::Window, _texts)
};
