#pragma once

#include <string_view>

#include "ui/fwd.h"

namespace ui {

// Plays a named animation of assets/ui/theme.json on an active object, in place of those that its
// layout gave it. The animation plays again whenever the object is switched on.
void Animate(SceneObject& object, std::string_view name, float delay = 0);
// Takes it away again, for something that moves only once.
void StopAnimating(SceneObject& object);

}  // namespace ui
