#pragma once

#include <optional>

#include "core/fwd.h"

namespace engine {
class Display;
}

// Steps the world at its screen's frame rate until it quits, or for so many frames. A paused world
// stands still.
void RunMainLoop(World& world, Display& display, std::optional<int> frames);
