// The player's group: its order, and who gets through.
#include <numeric>

#include "app/session.h"
#include "data/competitions/championship_rules.h"
#include "events/championship/championship_data.h"
#include "profile/local_profile.h"

namespace {

// A missing list counts as 0, so a player without recorded kills or deaths can still be ranked.
int Sum(const std::vector<int>* values) {
  return values ? std::accumulate(values->begin(), values->end(), 0) : 0;
}

UniqueId LocalId() { return App::UserProfile().PublicId(); }

}  // namespace

// The order of the checks matters: once the first round's results are in, being through or out
// overrides the dates. A first round without results stays at `Settling` even after its limit
// date, since only the second round can reach `Results`.
ChampionshipPhase ChampionshipEntryData::Phase() const {
  using enum ChampionshipPhase;
  const bool isFirst = round.type != ChampionshipRoundType::Round2;
  if (isFirst && PlayerDisqualified()) return Out;
  if (isFirst && PlayerQualified()) return Through;
  if (!round.Started()) return Before;
  if (round.Active()) return Running;
  return isFirst || round.WaitingResults() ? Settling : Results;
}

bool ChampionshipEntryData::Displayable() const {
  // The second condition keeps an entry visible after the removal date while its prize can still
  // be collected.
  return championship &&
         (championship->Displayable() || (championship->Claimable() && HasRewardsToClaim()));
}

bool ChampionshipEntryData::HasRewardsToClaim() const {
  return round.type == ChampionshipRoundType::Round2 && round.Closed() && !claimedRewards;
}

int ChampionshipEntryData::GetPlayerPosition(UniqueId publicId) const {
  // `kUnranked` is the largest int, so somebody who is not in the ranking fails every "within the
  // bound" test below and passes every "beyond the bound" test. Such a player is never qualified,
  // and counts as disqualified once the results are final.
  const auto found = std::ranges::find(ranking, publicId, &std::pair<UniqueId, int>::first);
  return found == ranking.end() ? ChampionshipManager::kUnranked
                                : static_cast<int>(found - ranking.begin()) + 1;
}

bool ChampionshipEntryData::RankIsIsQualified() const {
  return round.type == ChampionshipRoundType::Round1 && qualified;
}

bool ChampionshipEntryData::IsQualified(UniqueId publicId) const {
  return RankIsIsQualified() &&
         GetPlayerPosition(publicId) <= ChampionshipRules::Qualified(std::ssize(ranking));
}

bool ChampionshipEntryData::IsDisqualified(UniqueId publicId) const {
  return RankIsIsQualified() && !IsQualified(publicId);
}

// In a group with an odd number of players, the one in the middle counts neither as qualified nor
// as disqualified.
bool ChampionshipEntryData::IsQualifiedShow(UniqueId publicId) const {
  // Half of the group, rounded down, but at least one: 5 players give 2, and a single player gives
  // 1.
  const int bound = std::max(static_cast<int>(std::ssize(ranking)) / 2, 1);
  return round.type == ChampionshipRoundType::Round1 && GetPlayerPosition(publicId) <= bound;
}

bool ChampionshipEntryData::IsDisqualifiedShow(UniqueId publicId) const {
  return round.type == ChampionshipRoundType::Round1 &&
         GetPlayerPosition(publicId) > ChampionshipRules::Qualified(std::ssize(ranking));
}

bool ChampionshipEntryData::PlayerQualified() const { return qualified && IsQualified(LocalId()); }
bool ChampionshipEntryData::PlayerDisqualified() const {
  return qualified && IsDisqualified(LocalId());
}
bool ChampionshipEntryData::PlayerQualifiedShow() const { return IsQualifiedShow(LocalId()); }
bool ChampionshipEntryData::PlayerDisqualifiedShow() const { return IsDisqualifiedShow(LocalId()); }

bool ChampionshipEntryData::HasHighlight(int place) const {
  // Of 5 players, places 1 and 2 are highlighted in the first round. In the second round it is the
  // first three places, whatever the size of the group.
  if (round.type == ChampionshipRoundType::Round1) return place <= std::ssize(ranking) / 2;
  return round.type == ChampionshipRoundType::Round2 && place < 4;
}

bool ChampionshipEntryData::IsDoubleBattle() const {
  return championship && championship->modeDouble && championship->battleInfo &&
         championship->battleInfo->isDouble;
}

int ChampionshipEntryData::DoubleCost() const {
  return IsDoubleBattle() ? championship->DoubleCost() : 0;
}

// Call this after the championship, `ownRank` and the lists of matches have been set. Positions,
// qualification and highlights all read `ranking`, so they are meaningless before it has been
// built.
void ChampionshipEntryData::BuildRanking() {
  const bool isWar = championship && championship->IsBountyWar();
  std::vector<ChampionshipRules::Standing> standings;
  for (const auto& [player, scores] : playerMatches) {
    // The server lists only the best players of a bounty war. If the local player is not among
    // them, his place is `ownRank`.
    if (isWar && ownRank > MaxBountyWarListCount && player == LocalId()) continue;
    standings.push_back({player, Sum(&scores), Sum(GetPlayerMatchesKills(player)),
                         Sum(GetPlayerMatchesDeaths(player)), static_cast<int>(scores.size())});
  }
  // The sort is stable, so players whom the rules cannot separate keep their order from
  // `playerMatches` instead of changing places at random.
  std::ranges::stable_sort(standings, [isWar](const auto& first, const auto& second) {
    return ChampionshipRules::StandsBefore(first, second, isWar);
  });
  ranking.clear();
  // Only the total score is kept. Kills and deaths affect the order, but cannot be read from the
  // ranking afterwards.
  for (const auto& standing : standings) ranking.emplace_back(standing.player, standing.score);
}

int ChampionshipEntryData::WorstMatch(UniqueId publicId) const {
  // `listOr` may return a reference to this empty list, so it has to live until the function
  // returns.
  const std::vector<int> none;
  const auto listOr = [&](const std::vector<int>* list) -> const std::vector<int>& {
    return list ? *list : none;
  };
  const std::vector<int>& kills = listOr(GetPlayerMatchesKills(publicId));
  if (!championship || !championship->IsBountyWar())
    return ChampionshipRules::WorstMatch(listOr(GetPlayerMatches(publicId)), kills,
                                         round.numberOfMatches);
  // A normal championship compares scores and kills, a bounty war kills and deaths. Deaths are
  // negated so that a higher value is better in every list: 1 and 4 deaths become -1 and -4. This
  // is a copy, because the entry's own list must keep its values.
  std::vector<int> deaths = listOr(GetPlayerMatchesDeaths(publicId));
  for (int& count : deaths) count = -count;
  return ChampionshipRules::WorstMatch(kills, deaths, round.numberOfMatches);
}
