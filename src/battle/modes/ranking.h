// Who stands before whom, by the rules of each mode.
#pragma once

#include <limits>
#include <span>

#include "battle/records/messages.h"

// A player's score, and the other values by which some modes rank him.
struct Contender {
  static constexpr int64_t kNever = std::numeric_limits<int64_t>::max();

  TankNetwork::PlayerScore score;
  int deathOrder = 0;
  // When the player last killed somebody in a bounty war, or last got points in a points war.
  int64_t timestamp = kNever;
};

enum class RankingRule { Default, TeamMatch, BountyWar, PointsWar, OneLife };

RankingRule RankingRuleOf(GameMode mode);
// The best first; equals keep their order. It allocates nothing.
void Rank(std::span<Contender> contenders, RankingRule rule);
