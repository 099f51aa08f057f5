#pragma once

#include "app/managers.h"

namespace GameScreen {
class Window;
}
enum class AdviseType;

// Decides whether the player gets a suggestion before a battle.
class ImprovementsAdvisorManager final : public Component {
 public:
  // True if a suggestion is shown, and the battle has to wait. At present none ever is.
  bool AdviseBeforeBattle() const { return false; }
  // The popup for this kind of suggestion; null for `None`.
  static GameScreen::Window* WindowOf(AdviseType type);
};
