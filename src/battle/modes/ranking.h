// Who stands before whom, by the rules of each mode.
#pragma once

#include <limits>
#include <span>

#include "battle/records/messages.h"

// A player's score, and what else some modes rank him by.
struct Contender {
  static constexpr int64_t kNever = std::numeric_limits<int64_t>::max();

  TankNetwork::PlayerScore score;
  int deathOrder = 0;
  // Of his last kill in the bounty war, and of his last points in the points war.
  int64_t timestamp = kNever;
};

enum class RankingRule { Default, TeamMatch, BountyWar, PointsWar, OneLife };

RankingRule RankingRuleOf(GameMode mode);
// The best first; equals keep their order. It allocates nothing.
void Rank(std::span<Contender> contenders, RankingRule rule);
