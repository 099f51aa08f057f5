/*
 * Registers both placement definitions and builds a placement's rewards as fresh copies, so that
 * work on a change does not touch the definition.
 */
#include "data/rewards/ads_placement_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(Ads::PlacementData);
REGISTER_DEFINITION(AdsPlacementData);

ProfileChanges AdsPlacementData::Rewards() const {
  return {std::make_shared<CurrencyChange>(CurrencyReward()),
          std::make_shared<EnergyChange>(EnergyReward())};
}
