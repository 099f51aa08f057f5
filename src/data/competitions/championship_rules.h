// The arithmetic of championships and bounty wars. The client shows what the server books, so both
// work it out here.
#pragma once

#include <optional>
#include <span>

#include "metagame/records/competition/championship.h"

namespace ChampionshipRules {

// One player's totals in a round.
struct Standing {
  UniqueId player;
  int score = 0, kills = 0, deaths = 0, matches = 0;
};

// Whether the first player stands before the second. In a bounty war the score does not count.
bool StandsBefore(const Standing& first, const Standing& second, bool bountyWar);

// How many of so many players get into the second round.
constexpr int Qualified(int players) { return (players + 1) / 2; }

// The entry's price. The discount is a factor: 0.8 takes off 20%.
int EntryCost(int cost, std::optional<float> discount);

// The price of the next retry after so many. From the seventh on it follows another curve, if the
// championship has a base multiplier.
int BurnCost(int burnCost, int baseMultiplier, float multiplier, int burnt);

// The match that a retry replaces: the lowest value, and among equal ones the lowest second value.
// -1 until all matches are played. Missing second values count as 0.
int WorstMatch(std::span<const int> values, std::span<const int> second, int matches);

// The days from the first round's start to the second one's end. Up to three hours beyond whole
// days do not count.
int TotalDays(TimeSpan span);

// An amount between two brackets. It falls evenly from the better one's to the worse one's.
int Interpolate(int better, int worse, int betterRank, int worseRank, int rank);

// What a place wins, by brackets in the order of their ranks. Nothing below place 1 and past the
// last bracket.
HandlerResponses::ChampionshipRewards PrizeOf(
    const std::vector<HandlerResponses::ChampionshipRewards>& brackets, int rank);

}  // namespace ChampionshipRules
