/*
 * Works out standings, prices, lengths and prizes from the arguments alone, without state, so
 * equal input gives both sides equal results. PrizeOf finds the two brackets around a place and
 * sends each divisible amount through Interpolate; the other functions stand alone. Fractions are
 * rounded only at the end of a formula, so the float steps before that are part of the result, and
 * a change of type can move it by one.
 */
#include "data/competitions/championship_rules.h"

#include <algorithm>
#include <cmath>

#include "engine/math/scalar.h"

using HandlerResponses::ChampionshipRewards;

namespace ChampionshipRules {
namespace {

constexpr int kBurnsOfFirstCurve = 6;

// A token that the list lacks counts as 0, so in PrizeOf its amount falls towards nothing.
int AmountOf(const std::vector<HandlerResponses::TokenReward>& tokens, UniqueId id) {
  const auto found = std::ranges::find(tokens, id, &HandlerResponses::TokenReward::id);
  return found == tokens.end() ? 0 : found->amount;
}

}  // namespace

bool StandsBefore(const Standing& first, const Standing& second, bool bountyWar) {
  if (!bountyWar && first.score != second.score) return first.score > second.score;
  if (first.kills != second.kills) return first.kills > second.kills;
  if (bountyWar && first.deaths != second.deaths) return first.deaths < second.deaths;
  if (first.matches != second.matches) return first.matches < second.matches;
  // The id settles full ties, so the order does not depend on how the players were listed.
  return first.player.ToString() < second.player.ToString();
}

// Prices are worked out in single precision: 1.4 times 50 is 70, and would be 69 in double.
int EntryCost(int cost, std::optional<float> discount) {
  if (!discount) return cost;
  const float price = *discount * static_cast<float>(cost);
  // Fractions go up: 0.8 times 99 is 79.2 and costs 80.
  return CeilToInt(price);
}

int BurnCost(int burnCost, int baseMultiplier, float multiplier, int burnt) {
  if (burnt >= kBurnsOfFirstCurve && baseMultiplier >= 1) {
    const float factor = static_cast<float>(std::log10(burnt + 1.0));
    // Widened before multiplying, so the product cannot overflow an int. With 9 burnt the factor
    // is log10(10) = 1, so 50 with a base multiplier of 3 costs 150.
    const float price = factor * static_cast<float>(int64_t{burnCost} * baseMultiplier);
    return FloorToInt(price);
  }
  // The first retry costs the plain burnCost, as the power of 0 is 1. With 50, a multiplier of 1.5
  // and 2 burnt, 112.5 becomes 112.
  const float factor = static_cast<float>(std::pow(double{multiplier}, burnt));
  const float price = factor * static_cast<float>(burnCost);
  return FloorToInt(price);
}

int WorstMatch(std::span<const int> values, std::span<const int> second, int matches) {
  if (matches < 1 || std::ssize(values) != matches) return -1;
  const auto rank = [&](int match) {
    return std::pair(values[match], match < std::ssize(second) ? second[match] : 0);
  };
  // Only a strictly lower pair replaces the worst, so the earliest of full ties stays. Values 5,
  // 3, 3 with second values 1, 2, 0 give index 2.
  int worst = 0;
  for (int match = 1; match < matches; ++match)
    if (rank(match) < rank(worst)) worst = match;
  return worst;
}

int TotalDays(TimeSpan span) {
  int hours = static_cast<int>(span.TotalHours());
  // 51 hours become 48 and give 2 days, while 52 give 3. Spans below 25 hours are left alone, or
  // one of 2 hours would drop to 0 days.
  if (hours % 24 <= 3 && hours >= 25) hours -= hours % 24;
  return CeilToInt(static_cast<float>(hours) / 24);
}

int Interpolate(int better, int worse, int betterRank, int worseRank, int rank) {
  // Equal ranks would divide by zero below; PrizeOf passes them when there is a single bracket.
  if (worseRank == betterRank) return better;
  const float share =
      static_cast<float>(rank - betterRank) / static_cast<float>(worseRank - betterRank);
  const float drop = share * static_cast<float>(better - worse);
  // Rounding the drop down favours the player: from 100 at rank 4 to 50 at rank 10, rank 6 loses
  // 16.67, cut to 16, and gets 84.
  return better - FloorToInt(drop);
}

ChampionshipRewards PrizeOf(const std::vector<ChampionshipRewards>& brackets, int rank) {
  ChampionshipRewards prize;
  prize.rank = rank;
  if (brackets.empty() || rank < 1 || rank > brackets.back().rank) return prize;
  // Always finds a bracket, because places past the last one have returned above.
  auto worse = std::ranges::find_if(
      brackets, [rank](const ChampionshipRewards& each) { return each.rank >= rank; });
  if (worse->rank == rank) return *worse;
  // A place ahead of the first bracket is worked out along the line through the first two.
  if (worse == brackets.begin() && brackets.size() > 1) ++worse;
  const ChampionshipRewards& upper = *worse;
  const ChampionshipRewards& lower = worse == brackets.begin() ? upper : *(worse - 1);

  const auto between = [&](int better, int other) {
    return Interpolate(better, other, lower.rank, upper.rank, rank);
  };
  prize.soft = between(lower.soft, upper.soft);
  prize.hard = between(lower.hard, upper.hard);
  prize.tankShredCurrency = between(lower.tankShredCurrency, upper.tankShredCurrency);
  for (const auto& [rarity, amount] : lower.cards)
    prize.cards[rarity] = between(amount, upper.cards.ValueOr(rarity));
  for (const auto& [ammo, amount] : lower.ammo)
    prize.ammo[ammo] = between(amount, upper.ammo.ValueOr(ammo));
  for (const auto& token : lower.tokens)
    prize.tokens.push_back(
        {.id = token.id, .amount = between(token.amount, AmountOf(upper.tokens, token.id))});
  // What is not divided comes whole from the better bracket down to the energies, and from the
  // worse one after that.
  prize.patterns = lower.patterns;
  prize.decals = lower.decals;
  prize.chests = lower.chests;
  prize.unlimitedEnergies = lower.unlimitedEnergies;
  prize.techTreePoints = upper.techTreePoints;
  prize.score = upper.score;
  prize.medal = upper.medal;
  prize.proportion = upper.proportion;
  return prize;
}

}  // namespace ChampionshipRules
