/*
 * Prices a product by its tier, picks the id for the running platform and checks the fields that
 * both rely on.
 */
#include "data/store/iap_id.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(IapId);

namespace {

// Up to this tier, tier n costs n dollars less a cent; the prices of the further ones follow.
constexpr int kLastLinearTier = 50;
constexpr std::array kTierPrices{55,  60,  65,  70,  75,  80,  85,  90,  95,  100, 110, 120, 125,
                                 130, 140, 150, 160, 170, 175, 180, 190, 200, 210, 220, 230, 240,
                                 250, 300, 350, 400, 450, 500, 600, 700, 800, 900, 1000};

}  // namespace

// Tier 50 gives 49.99, tier 51 reads the first table entry and gives 54.99, and from tier 87 on
// the last entry holds, 999.99. The cent comes off in whole cents, so only the final division
// rounds.
double IapId::TierToDollars(int tier) {
  if (tier < 1) return 0;
  const int dollars =
      tier <= kLastLinearTier
          ? tier
          : kTierPrices[std::min<size_t>(tier - kLastLinearTier, kTierPrices.size()) - 1];
  return (dollars * 100 - 1) / 100.0;
}

// The first entry for the platform wins; without one the default id is used, so Check insists on
// it.
std::string IapId::ToString() const {
  const auto found =
      std::ranges::find(_platformIds, Service<Device>().platform, &PlatformId::_platform);
  return found == _platformIds.end() ? _defaultId : found->_id;
}

void IapId::Check(ContentCheck& check) const {
  check.AtLeast("_expectedPriceTier", _expectedPriceTier, 0);
  check.Expect(!_defaultId.empty(), "_defaultId", "is missing");
}
