// The parts of the section "battle" that definitions keep as they are.
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

struct NoviceBattleScoreMultiplier {
  float score = 0;
  FIELDS(score)
};

// A fresh record holds zeros, not ones, so as a multiplier it would wipe a reward out instead of
// leaving it as it is.
struct SettlementRewardMultiplier {
  float score = 0, localTechTreePoints = 0, techTreePoints = 0, soft = 0;
  FIELDS(score, localTechTreePoints, techTreePoints, soft)
};

// The map tankNum is keyed by text, so a number has to be turned into text before the lookup.
struct Addition {
  std::optional<NoviceBattleScoreMultiplier> newTutorial;
  TextMap<SettlementRewardMultiplier> tankNum;
  std::vector<UniqueId> tankModeIdFiler;
  FIELDS(newTutorial, tankNum, tankModeIdFiler)
};

// The bounds are ids, not scores. To tell whether a rank lies between them, the order of the ranks
// must be known first.
struct RevengeElement {
  int useCount = 0;
  UniqueId minRankId, maxRankId;
  int price = 0;
  FIELDS(useCount, minRankId, maxRankId, price)
};

struct TierData {
  int tier = 0, weight = 0;
  float minf = 0, maxf = 0;
  FIELDS(tier, weight, minf, maxf)
};

// Its bounds are rank ids as in RevengeElement, with a list of weighted tiers for the span between
// them.
struct BotTierRankArea {
  UniqueId minRank, maxRank;
  std::vector<TierData> botTiers;
  FIELDS(minRank, maxRank, botTiers)
};

}  // namespace HandlerResponses::Metagame
