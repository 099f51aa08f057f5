// The steps of a connect that follow the building of the profile, in their order.
#pragma once

#include "core/fwd.h"
#include "engine/world/routine.h"

namespace App {

// Hands the profile to the features. At the game's start it then leads on, and waits for the menus.
Routine EnterGame();
// Settles what happened offline, and tells everybody.
Routine FinishSync();

}  // namespace App
