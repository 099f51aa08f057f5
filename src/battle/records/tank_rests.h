// How the rotation of a player's tanks stands in the room's books, and on whom he may take revenge.
// He is told after each death, and after a rejoin, since he cannot count the deaths that he has
// missed.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/fields/fields.h"
#include "engine/world/event.h"

namespace TankNetworkEvents {

inline constexpr int16_t ServerTankRests = 1730;

}  // namespace TankNetworkEvents

namespace TankNetwork {

struct TankRests {
  std::vector<int16_t> rests;  // By slot: the deaths that its tank still has to sit out.
  int16_t nextSlot = -1;       // To respawn with; -1 while he lives.
  int16_t killedBy = -1;
  bool isRevengeBought = false;
  FIELDS(rests, nextSlot, killedBy, isRevengeBought)
};

// A service of the client's world.
struct TankRestNews {
  engine::Event<const TankRests&> Arrived;
};

}  // namespace TankNetwork
