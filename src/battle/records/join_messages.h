// The messages for joining a room, and for rejoining it.
#pragma once

#include "battle/records/match_info.h"
#include "engine/base/ordered_map.h"

namespace TankNetwork {

struct JoinMessage {
  UniqueId userPublicId, bountyWarId;
  std::vector<UniqueId> tanks;  // The tanks that the player has chosen for a bounty war.
  UniqueId commanderId, commanderStageId;
  OrderedMap<UniqueId, std::vector<UniqueId>> allEquipCommanders;  // Commanders by tank.
  FIELDS(userPublicId, bountyWarId, tanks, commanderId, commanderStageId, allEquipCommanders)
};

struct RejoinMessage : JoinMessage {
  UniqueId battleId;
  std::string token;
  FIELDS_AND(JoinMessage, battleId, token)
};

struct ConnectionResponse {
  std::optional<MatchInfo> matchInfo;
  std::string reconnectionToken;
  FIELDS(matchInfo, reconnectionToken)
};

}  // namespace TankNetwork

template <class T>
struct NetworkResponseMessage {
  std::optional<T> Data;
  int16_t ErrorCode = 0;  // Values from 1 up are errors.
  FIELDS(Data, ErrorCode)
};
