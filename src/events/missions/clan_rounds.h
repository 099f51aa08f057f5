// How a battle counts for the missions of a clan's round.
#pragma once

#include <vector>

#include "data/clans/palace_mission_data.h"
#include "engine/base/ordered_map.h"

namespace ClanRounds {

using Steps = std::vector<HandlerResponses::ClanMission9PalaceSetMission>;
using Missions = std::vector<Def<Clan9PalaceMissionData>>;

constexpr int kNoPlace = 99;

// What the player has done in one battle.
struct Battle {
  OrderedMap<int, int> cardsByTier;
  OrderedMap<UniqueId, int> shells;  // By their definition.
  int score = 0, kills = 0;
  bool won = false;  // Always false in a points war.
  UniqueId modeId;   // Empty when the mode has no definition.
  int place = kNoPlace;
};

Steps CountBattle(const Missions& missions, const Battle& battle);
// The first mission of this type; null when there is none.
Def<Clan9PalaceMissionData> FirstOf(const Missions& missions,
                                    Clan9PalaceMissionData::MissionType type);
// Cuts each step down to what its mission still needs, and drops those of full missions.
Steps CapToNeed(Steps steps, const HandlerResponses::ClanMissions9Palace& round);

}  // namespace ClanRounds
