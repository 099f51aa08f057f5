#pragma once

#include "engine/world/component.h"

namespace engine {

// Beside a camera with a render target: the display draws that picture only once. Without it, the
// camera draws again in each frame. A new target is drawn once more.
class StillPicture final : public Component {};

}  // namespace engine
