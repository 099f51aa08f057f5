/*
 * Works out which chest tier a clan has earned in a war and how the two scores split.
 */
#include "data/clans/clan_war_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(ClanWarData);

const ClanWarData::ChestReward* ClanWarData::ReachedTier(int64_t score, int64_t medals) const {
  const ChestReward* reached = nullptr;
  for (const ChestReward& tier : ChestRewards()) {
    // Stops at the first missed tier, so the list must rise in both thresholds.
    if (score < tier.minScore || medals < tier.minTrophies) break;
    reached = &tier;
  }
  return reached;
}

float ClanWarData::ShareOf(int64_t own, int64_t other) {
  const int64_t total = own + other;
  if (total == 0) return 0.5f;
  // A third of a total of 1 rounds to 0, so 1 against 0 gives two thirds instead of everything.
  if (RoundToInt<int64_t>(static_cast<float>(total) * 0.33333334f) == 0)
    return own > other ? 0.6666667f : 0.33333334f;
  return static_cast<float>(own) / static_cast<float>(total);
}
