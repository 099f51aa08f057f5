/*
 * Answers questions about places by a linear search in the final scores, and about winning by
 * comparing teams in team modes or places otherwise.
 */
#include "battle/session/match/match_standing.h"

#include "battle/records/battle_profile.h"

using TankNetwork::BattleProfile;

int MatchStanding::IndexOf(int16_t playerId) const {
  const PlayerScore* score = ScoreOf(playerId);
  return score ? static_cast<int>(score - finalScores.data()) : -1;
}

const TankNetwork::PlayerScore* MatchStanding::ScoreOf(int16_t playerId) const {
  const auto found = std::ranges::find(finalScores, playerId, &PlayerScore::playerId);
  return found == finalScores.end() ? nullptr : &*found;
}

bool MatchStanding::IsAmongFirst(const BattleProfile& card, int places) const {
  if (_rules.IsTeams()) return card.Team() == VictoryTeam();
  const int index = IndexOf(card.PlayerId());
  return index >= 0 && index < places;
}

bool MatchStanding::HasWon(const BattleProfile& card) const { return IsAmongFirst(card, 1); }

bool MatchStanding::EarnsChest(const BattleProfile& card) const {
  return _rules.Mode() != GameMode::BountyWarMatch && IsAmongFirst(card, 3);
}

bool MatchStanding::IsOnTop(const BattleProfile& card) const {
  // The last place is cut off: with 3 players only indexes 0 and 1 are on top, and a player alone
  // is not.
  return IsAmongFirst(card, std::min(3, static_cast<int>(finalScores.size()) - 1));
}
