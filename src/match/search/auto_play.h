#pragma once

#include "engine/world/component.h"

// Plays unattended: it searches for a free-for-all battle, leaves it at its end, and starts again.
// Nothing in the game starts it. Its object must outlast the scenes.
class AutoPlay final : public Component {
 public:
  Routine StartAutoPlay();
};
