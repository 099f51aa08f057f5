#pragma once

#include "engine/world/component.h"

namespace engine {

// Beside a control whose click has consequences. There, a double tap is one click even when it is
// slow, and presses neither what the click has brought up nor the control if that has just come up.
class Deliberate final : public Component {};

}  // namespace engine
