#pragma once

#include <memory>

#include "battle/fwd.h"
#include "battle/records/messages.h"
#include "engine/time/clock.h"

// What the scoreboards know of one player. It is kept after his tank is gone.
struct ScorePlayerData {
  // True for a VIP who does not hide his status.
  bool ShowsVip() const;
  // In a bounty war: his kills count twice.
  bool IsDouble() const;
  // Whether this player was the last one to destroy the other's tank.
  bool HasKilled(const ScorePlayerData& other) const;

  int16_t id = 0;
  GameTeam team = GameTeam::None;
  std::shared_ptr<TankNetwork::BattleProfile> profile;
  Ref<TankController> tank;
  bool localPlayer = false;
  TankNetwork::PlayerScore score;
  int lastSeenRank = -1;
  // Whether the last change of rank was upwards.
  bool climbed = false;
  GameTime arrowUntil{-1};
};
