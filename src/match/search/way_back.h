#pragma once

#include "app/managers.h"
#include "engine/world/routine.h"

namespace HandlerResponses {
struct PastBattle;
}

// For whoever has closed or lost the program in an online battle. In the menus it asks whether to
// return, as long as the room keeps the player's place. What a battle has paid that the player has
// not seen to its end is told as soon as the server has booked it.
class WayBack final : public Component {
 private:
  void OnCreated() override;
  void OnSynced();
  Routine Offer(std::string address);
  // With `isOver`, the player also learns that a battle has paid nothing.
  Routine TellResult(bool isOver);

  RoutineHandle _offering, _telling;
};
