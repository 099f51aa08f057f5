#pragma once

#include <string>

namespace User {

// A player's totals over all battles.
struct BattleStats {
  bool operator==(const BattleStats&) const = default;
  std::string ToString() const;

  int Battles = 0, Wins = 0, Loses = 0, Kills = 0, Deaths = 0;
  int ShotsFired = 0, ShotsHit = 0, DistanceDriven = 0;
  int Score = 0, ScoreEarnedInBattle = 0;
};

}  // namespace User
