#pragma once

#include "core/types/unique_id.h"
#include "engine/time/date_time.h"

namespace TankNetwork {

// What a client needs to come back into a match after its program has ended in it.
struct KeptPlace {
  UniqueId battleId;
  std::string token;
  // When the match is over at the latest.
  DateTime endsBy;
  // A player who has not begun to drive gets his entry fee back at the next sign-in, and pays it
  // again when he returns.
  bool hasDriven = false;
  UniqueId commanderId, commanderStageId;
  int partyMembers = 0;
  FIELDS(battleId, token, endsBy, hasDriven, commanderId, commanderStageId, partyMembers)
};

}  // namespace TankNetwork
