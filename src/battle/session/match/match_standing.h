#pragma once

#include <optional>
#include <vector>

#include "battle/records/messages.h"
#include "data/modes/game_rules.h"

// The result of a match, and what it means for each player.
class MatchStanding {
 public:
  using PlayerScore = TankNetwork::PlayerScore;

  MatchStanding(const TankNetwork::GameRulesInfo& rules, int teamA, int teamB,
                std::span<const PlayerScore> scores)
      : teamA(teamA), teamB(teamB), finalScores(scores.begin(), scores.end()), _rules(rules) {}

  // The client uses it to draw the rewards of a commander's stage.
  int randomSeed = 0;

  // `None` for a draw.
  GameTeam VictoryTeam() const {
    return teamA > teamB ? GameTeam::A : teamB > teamA ? GameTeam::B : GameTeam::None;
  }
  // 0 for the first; -1 for a player who is not listed.
  int IndexOf(int16_t playerId) const;
  const PlayerScore* ScoreOf(int16_t playerId) const;

  bool HasWon(const TankNetwork::BattleProfile& card) const;
  // The winning team, or else the first three; nobody in a bounty war.
  bool EarnsChest(const TankNetwork::BattleProfile& card) const;
  // The winning team, or else the first three without the very last.
  bool IsOnTop(const TankNetwork::BattleProfile& card) const;
  bool IsSecondOrThird(int16_t playerId) const {
    return IndexOf(playerId) == 1 || IndexOf(playerId) == 2;
  }

  int teamA, teamB;
  std::vector<PlayerScore> finalScores;  // The winner first.

 private:
  bool IsAmongFirst(const TankNetwork::BattleProfile& card, int places) const;

  TankNetwork::GameRulesInfo _rules;
};
