#pragma once

#include "app/managers.h"
#include "engine/world/routine.h"

// For whoever has closed or lost the program in an online battle. In the menus it asks whether to
// return, as long as the room keeps the player's place. Once the battle has ended without him, it
// tells what that has paid or given back.
class WayBack final : public Component {
 private:
  void OnCreated() override;
  void Begin();
  Routine Follow();

  RoutineHandle _following;
};
