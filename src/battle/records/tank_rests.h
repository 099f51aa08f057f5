// What the room tells a player after each death and after a rejoin, since he cannot count what he
// has missed: which of his tanks must rest, how many respawns he has bought, and on whom he may
// take revenge.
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
  std::vector<int16_t> rests;  // By slot: how many deaths its tank must still wait.
  int16_t nextSlot = -1;       // The slot for the next respawn; -1 while the player lives.
  int16_t killedBy = -1;
  bool isRevengeBought = false;
  int32_t instantRespawns = 0;  // How many were bought; each makes the next dearer.
  FIELDS(rests, nextSlot, killedBy, isRevengeBought, instantRespawns)
};

// Raises the event when such a message arrives; a service of the client's world.
struct TankRestNews {
  engine::Event<const TankRests&> Arrived;
};

}  // namespace TankNetwork
