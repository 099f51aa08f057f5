#pragma once

#include "engine/world/component.h"

namespace engine {

// A shape that physics queries meet while it is active and enabled.
class Collider : public Component {};

}  // namespace engine
