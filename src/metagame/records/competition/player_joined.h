/*
 * Bundles a player who enters a room with the data the room runs by. The room part names map and
 * mode by id and holds the settings of the match and of its bots by value.
 */
#pragma once

#include "core/types/game_team.h"
#include "metagame/records/competition/match_config.h"
#include "metagame/records/user/user_profile.h"

namespace HandlerResponses {

struct RoomInfo {
  UniqueId mapId, modeId;
  TankNetwork::MatchConfig config;
  TankNetwork::MatchBotConfig botInfo;
  FIELDS(mapId, modeId, config, botInfo)
};

// A player who enters a room, with the room's configuration.
struct PlayerJoined {
  using Info = RoomInfo;
  using Config = TankNetwork::MatchConfig;
  using BotConfig = TankNetwork::MatchBotConfig;

  bool isAuthorized = false;
  GameTeam team = GameTeam::A;
  UserProfile user;
  RoomInfo info;
  FIELDS(isAuthorized, team, user, info)
};

}  // namespace HandlerResponses
