// What both the client and the server work out about a tournament.
#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

#include "data/competitions/tournament_data.h"

namespace TournamentRules {

// Every run that was won since the last free entry doubles the price.
inline int EntryPrice(const TournamentData& tournament, int timesWonBeforeFreeEntry) {
  const int64_t price = int64_t{std::max(tournament.EntryPrice(), 0)}
                        << std::clamp(timesWonBeforeFreeEntry, 0, 31);
  return static_cast<int>(std::min<int64_t>(price, std::numeric_limits<int>::max()));
}

// What a run that has ended with so many wins brings; null below the minimum.
inline const HandlerResponses::TournamentReward* PrizeFor(const TournamentData& tournament,
                                                          int wins) {
  if (wins < tournament.MinWins()) return nullptr;
  return wins < tournament.WinsNeeded() ? &tournament.MinReward() : &tournament.Reward();
}

inline int ScoreOf(const HandlerResponses::TournamentReward& reward) {
  return reward.score + std::max(reward.baseScore, 0);
}

}  // namespace TournamentRules
