/*
 * Answers questions about a championship's dates, prices and prizes from the fields of its record.
 * The date checks and countdowns read the server's clock on every call, so nothing has to be
 * updated when a date passes. The arithmetic of days, prices and brackets is left to
 * `ChampionshipRules`, and a bracket becomes a reward through `ChampionshipRecords`. Only the
 * prizes by place are remembered between calls.
 */
#include "events/championship/championship_data.h"

#include "app/clock.h"
#include "data/catalogue.h"
#include "data/competitions/championship_rules.h"
#include "data/customs/tank_customs_data.h"
#include "data/modes/mode_data.h"
#include "data/tokens/token_kinds.h"
#include "events/championship/championship_records.h"

namespace {

TimeSpan TimeUntil(DateTime date) { return std::max(date - App::ServerTime(), TimeSpan()); }

}  // namespace

bool ChampionshipRoundData::Started() const { return App::ServerTime() >= startDate; }
// At exactly `endDate` the round is still active although `TimeToFinish` is already zero, so a
// countdown at zero does not yet mean that the round has finished.
bool ChampionshipRoundData::Finished() const { return App::ServerTime() > endDate; }
bool ChampionshipRoundData::Closed() const { return App::ServerTime() > limitDate; }
TimeSpan ChampionshipRoundData::TimeToStart() const { return TimeUntil(startDate); }
TimeSpan ChampionshipRoundData::TimeToFinish() const { return TimeUntil(endDate); }
TimeSpan ChampionshipRoundData::TimeToClose() const { return TimeUntil(limitDate); }

// `rank` and `proportion` are not looked at, so a bracket that grants only a share of the pool
// counts as empty. A new kind of prize must be added here too.
bool ChampionshipRewardData::IsEmpty() const {
  return soft <= 0 && hard <= 0 && tankShredCurrency <= 0 && techTreePoints <= 0 && score <= 0 &&
         cards.empty() && ammo.empty() && patterns.empty() && decals.empty() && chests.empty() &&
         unlimitedEnergies.empty() && medal.IsEmpty() && commanderFragments.empty() &&
         commanderMedal.empty();
}

// Also false while the mode is unknown; the manager then files the championship under the normal
// kind.
bool ChampionshipData::IsBountyWar() const {
  return mode && mode->GameMode() == TankNetwork::GameMode::BountyWarMatch;
}

bool ChampionshipData::IsLastManStanding() const {
  return mode && mode->GameMode() == TankNetwork::GameMode::LastManStanding;
}

bool ChampionshipData::Displayable() const {
  return App::ServerTime() >= displayDate && App::ServerTime() <= removalDate;
}

bool ChampionshipData::Closed() const { return App::ServerTime() > removalDate; }

bool ChampionshipData::Claimable() const {
  return round2.Closed() && App::ServerTime() <= maxClaimDate;
}

int ChampionshipData::TotalDays() const {
  return ChampionshipRules::TotalDays(round2.endDate - round1.startDate);
}

int ChampionshipData::CurrentDay() const {
  // The cast drops the fraction: 1.5 days after the start gives 1 + 1, the second day. Dates
  // before the start end up as day 1, and dates after the end stay on the last day.
  const int day = static_cast<int>((App::ServerTime() - round1.startDate).TotalDays()) + 1;
  return day < 1 ? 1 : std::min(day, TotalDays());
}

int ChampionshipData::EntryCost() const {
  return ChampionshipRules::EntryCost(entryCost, entryDiscount);
}

std::vector<Def<PowerUpCardData>> ChampionshipData::BannedCards() const {
  std::vector<Def<PowerUpCardData>> cards;
  for (const UniqueId card : restrictedItems) {
    // Ids that the catalogue does not list as power-up cards are skipped.
    if (const auto known = Catalogue::Current().powerUpCards.Get(card)) cards.push_back(known);
  }
  return cards;
}

int ChampionshipData::GetBurnCost(int burntMatches) const {
  return ChampionshipRules::BurnCost(burnCost, burnBaseMultiplier, burnCostMultiplier,
                                     burntMatches);
}

int ChampionshipData::DoubleCost() const {
  // Doubles are priced like retries. The count stops at 9, so a `doubleNum` of 12 costs the same
  // as 9.
  return GetBurnCost(battleInfo ? std::min(battleInfo->doubleNum, 9) : 0);
}

const ChampionshipRewardData& ChampionshipData::GetPrizes(int rank) const {
  // The returned reference stays valid as long as this record, because a map does not move its
  // elements. Nothing here empties the cache, so `brackets` must be complete before the first
  // call.
  const auto cached = _rewardCache.find(rank);
  if (cached != _rewardCache.end()) return cached->second;
  return _rewardCache[rank] =
             ChampionshipRecords::ParseReward(ChampionshipRules::PrizeOf(brackets, rank));
}

Def<TokenData> ChampionshipData::RewardCommanderFragment() const {
  for (const ChampionshipRewardData& bracket : rewards) {
    if (!bracket.commanderFragments.empty()) return bracket.commanderFragments.begin()->first;
  }
  return {};
}

std::string ChampionshipData::RewardCommanderName() const {
  const auto fragment = RewardCommanderFragment().As<CommanderFragmentData>();
  return fragment ? fragment->CommanderName() : "";
}

int ChampionshipData::GetPostionByCustomId(UniqueId customId) const {
  const auto holds = [customId](const auto& customs) {
    return std::ranges::any_of(customs, [&](const auto& each) { return IdOf(each) == customId; });
  };
  // The first match is returned, so it is the best place only if `rewards` runs from the best
  // bracket down.
  for (const ChampionshipRewardData& bracket : rewards) {
    if (holds(bracket.patterns) || holds(bracket.decals)) return bracket.rank;
  }
  return -1;
}

int ChampionshipData::MedalsFor(int place) const {
  // A place that is not listed, or has no tokens, brings 0. Only the first token of a bonus
  // counts.
  const auto bonus = std::ranges::find(battle, place, &HandlerResponses::RankBonus::rank);
  return bonus == battle.end() || bonus->tokens.empty() ? 0 : bonus->tokens.front().amount;
}
