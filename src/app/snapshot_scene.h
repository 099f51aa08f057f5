// The scene for pictures of a tank in the player's own room.
#pragma once

#include "engine/world/routine.h"

namespace App {

// Ignored while a change of scene is running. Neither leaves the present scene yet.
void GoToSnapshot();
RoutineHandle GoToSnapshotInternal();

}  // namespace App
