#pragma once

#include "engine/canvas/controls/button.h"
#include "ui/widget.h"

// Switches buttons off while its object is active, such as a loading mark. The others are switched
// on when it goes.
class DisableButtons final : public ui::Widget {
 private:
  void OnEnabled() override { Switch(_buttons, false); }
  void OnDisabled() override { Switch(_nextButtons, true); }
  static void Switch(const std::vector<Link<Button>>& buttons, bool on);

  std::vector<Link<Button>> _buttons, _nextButtons;
  FIELDS(_buttons, _nextButtons)
};
