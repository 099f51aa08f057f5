/*
 * Ranks contenders by turning each into four numbers, chosen by the rule of the mode, and
 * comparing these from left to right. A later number matters only if all the earlier ones are
 * equal.
 */
#include "battle/modes/ranking.h"

#include <algorithm>
#include <array>

namespace {

// The sort keys in their order of importance. The contender with the smaller ones comes first.
std::array<int64_t, 4> KeysOf(const Contender& contender, RankingRule rule) {
  // Negated because smaller keys come first: 7 kills become -7 and stand before -5.
  const auto most = [](int64_t value) { return -value; };
  const TankNetwork::PlayerScore& s = contender.score;
  switch (rule) {
    case RankingRule::TeamMatch:
      return {most(s.kills), s.deaths, most(s.damageInflicted), s.playerId};
    case RankingRule::BountyWar:
      // The missing fourth key is zero for everybody, so contenders equal in these three keep
      // their order. The earlier timestamp wins, and `kNever` comes last.
      return {most(s.kills), s.deaths, contender.timestamp};
    case RankingRule::PointsWar:
      return {most(s.integral), most(s.kills), s.deaths, contender.timestamp};
    case RankingRule::OneLife:
      // Whoever died later stands higher.
      return {most(contender.deathOrder), most(s.score), most(s.kills), s.playerId};
    case RankingRule::Default:
      break;
  }
  return {most(s.score), most(s.kills), s.deaths, s.playerId};
}

}  // namespace

RankingRule RankingRuleOf(GameMode mode) {
  switch (mode) {
    case GameMode::TeamMatch:
      return RankingRule::TeamMatch;
    case GameMode::BountyWarMatch:
      return RankingRule::BountyWar;
    case GameMode::IntegralWar:
      return RankingRule::PointsWar;
    case GameMode::LastManStanding:
    case GameMode::HardcoreDeathMatch:
      return RankingRule::OneLife;
    default:
      return RankingRule::Default;
  }
}

// An insertion sort, since `stable_sort` allocates memory.
void Rank(std::span<Contender> contenders, RankingRule rule) {
  const auto keys = [rule](const Contender& contender) { return KeysOf(contender, rule); };
  // Everything before `next` is sorted already. `upper_bound` finds the place behind any equals,
  // which keeps their order, and `rotate` moves `next` there: 1, 3, 2 becomes 1, 2, 3.
  for (auto next = contenders.begin(); next != contenders.end(); ++next)
    std::rotate(std::ranges::upper_bound(contenders.begin(), next, keys(*next), {}, keys), next,
                next + 1);
}
