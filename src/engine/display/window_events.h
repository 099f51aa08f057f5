#pragma once

#include "engine/fwd.h"
#include "engine/math/vectors.h"

union SDL_Event;

namespace engine {

// Tells a world of an event of its window. The window's size is in the system's own units, which on
// a dense screen are larger than pixels.
void Deliver(const SDL_Event& event, Vector2 windowSize, World& world);

}  // namespace engine
