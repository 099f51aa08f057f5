#pragma once

#include "core/fwd.h"

// The hall with a camera in it.
SceneObject& AddGarageHall(SceneObject& holder);
// The scene of the menus: the hall, the player's tank, the controllers and the screens.
void BuildMenusScene(SceneObject& holder);
