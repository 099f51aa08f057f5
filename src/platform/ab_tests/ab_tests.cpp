/*
 * Interprets the settings of the offers test: turns the offers type into a group number and checks
 * ids, as text, against the exclusion list.
 */
#include "platform/ab_tests/ab_tests.h"

#include <algorithm>

namespace ABTestManager {

int OffersConfig::PacksGroup() const {
  if (ActiveOffersType == RankOffersTypeKey) return 0;
  if (ActiveOffersType == TierOffersTypeKey) return 1;
  return ActiveOffersType == TierOffersWithPrivatePackTypeKey ? 2 : -1;
}

bool OffersConfig::CanShowRemoteOffer(UniqueId id) const {
  return std::ranges::count(ExcludedRemoteOfferIds, id.ToString()) == 0;
}

}  // namespace ABTestManager
