// How the rotation of a player's tanks stands in the room's books, how many respawns he has bought,
// and on whom he may take revenge. He is told after each death, and after a rejoin, since he cannot
// count what he has missed.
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
  int32_t instantRespawns = 0;  // Each makes the next one dearer.
  FIELDS(rests, nextSlot, killedBy, isRevengeBought, instantRespawns)
};

// A service of the client's world.
struct TankRestNews {
  engine::Event<const TankRests&> Arrived;
};

}  // namespace TankNetwork
