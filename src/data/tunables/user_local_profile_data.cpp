/*
 * Answers the profile questions that need more than a stored value. The VIP benefits go through
 * `OfVipLevel`, which asks `DefinitionHost` for the level at each call, while the other lookups
 * search this object's lists or the catalogue. `Check` tests ranges that the setters do not.
 */
#include "data/tunables/user_local_profile_data.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"
#include "data/content_check.h"
#include "data/definition_host.h"
#include "data/store/iap_id.h"
#include "data/tokens/commander_data.h"

REGISTER_DEFINITION(UserLocalProfileData);

namespace {

// Without a VIP level the benefit falls back to `neutral`: 1 leaves a factor without effect, 0 a
// discount.
template <class T>
T OfVipLevel(T (VipLevelData::*benefit)() const, T neutral) {
  const Def<VipLevelData> level = DefinitionHost::Current().VipLevel();
  return level ? (*level.*benefit)() : neutral;
}

}  // namespace

float UserLocalProfileData::UpgradeSpeedMultiplier() {
  return OfVipLevel(&VipLevelData::UpgradeSpeedMultiplier, 1.0f);
}

float UserLocalProfileData::CustomBonusTime() {
  return OfVipLevel(&VipLevelData::CustomBonusTime, 1.0f);
}

float UserLocalProfileData::ChestSpeedMultiplier() {
  return OfVipLevel(&VipLevelData::ChestSpeedMultiplier, 1.0f);
}

float UserLocalProfileData::PassportRewardsMultiplier() {
  return OfVipLevel(&VipLevelData::PassportRewardsMultiplier, 1.0f);
}

float UserLocalProfileData::BattleRewardMultiplier() {
  return DefinitionHost::Current().InPveBattle()
             ? 1
             : OfVipLevel(&VipLevelData::BattleRewardMultiplier, 1.0f);
}

int UserLocalProfileData::EnergyDiscountPerBattle() {
  return OfVipLevel(&VipLevelData::EnergyDiscountPerBattle, 0);
}

bool UserLocalProfileData::IsTankFreeUpgradePart(UniqueId partId) const {
  return std::ranges::count(_tankFreeUpgradeParts, partId) > 0;
}

bool UserLocalProfileData::IsTankFreeTech(UniqueId tankId) const {
  return std::ranges::any_of(TankFreeSpeedElements(), [&](const auto& element) {
    return element.isFreeTechTree && element.id == tankId;
  });
}

Def<PlayerLevelData> UserLocalProfileData::CommanderLevelUnlocked() const {
  if (!_commander.Enable) return nullptr;
  // An unset level means the first player level. If that list is empty, the result is null,
  // because there is no element 0 to take.
  return _commander.LevelUnlocked || PlayerLevels().empty() ? _commander.LevelUnlocked
                                                            : PlayerLevels()[0];
}

Def<IapId> UserLocalProfileData::IapIdMap(std::string_view productId) {
  for (const auto& product : Catalogue::Current().iapIds) {
    // The first match wins, and upper and lower case count as different.
    if (product->ToString() == productId) return product;
  }
  return nullptr;
}

void UserLocalProfileData::Check(ContentCheck& check) const {
  check.Above("_timePerNextEnergy", TimePerNextEnergy().TotalSeconds(), 0);
  check.AtLeast("_chestSlots", ChestSlots(), 2);
  // Equal caps pass: a normal cap of 10 allows a paying cap of 10, but not 9.
  check.AtLeast("_maxEnergyPayingPlayer", MaxEnergyPayingPlayer(), MaxEnergyNormalPlayer());
  check.Each("_chestCycles", _chestCycles,
             [&](const ChestCycle& cycle) { check.AtLeast("Cycle", cycle.Cycle, 1); });
}
