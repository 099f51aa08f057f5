#pragma once

#include <memory>

#include "battle/fwd.h"
#include "battle/records/messages.h"
#include "engine/time/clock.h"

// What the scoreboards know of one player. It outlasts his tank.
struct ScorePlayerData {
  // A VIP who does not hide it.
  bool ShowsVip() const;
  // In a bounty war: his kills count twice.
  bool IsDouble() const;
  // His tank has destroyed the other's last.
  bool HasKilled(const ScorePlayerData& other) const;

  int16_t id = 0;
  GameTeam team = GameTeam::None;
  std::shared_ptr<TankNetwork::BattleProfile> profile;
  Ref<TankController> tank;
  bool localPlayer = false;
  TankNetwork::PlayerScore score;
  int lastSeenRank = -1;
  // Of the last change of rank.
  bool climbed = false;
  GameTime arrowUntil{-1};
};
