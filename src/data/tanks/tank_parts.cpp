/*
 * Combines the upgrade steps of a tank's parts and indexes them by id. Each part takes its first
 * steps up to a level and folds them into one change, either by multiplying or, for display, by
 * adding biases. The index over all parts is built on first use and then kept.
 */
#include "data/tanks/tank_parts.h"

#include "data/content_check.h"

void TankPartUpgrade::Check(ContentCheck& check) const {
  check.NestedId(_uniqueId);
  check.Record("_storeInfo", BaseStoreInfo());
}

// Starts from the default change, which is the result for level 0 or below; a level above the
// highest takes all steps.
TankAttributesChange TankPart::GetAttributesChange(int upgradeLevel) const {
  TankAttributesChange product;
  for (const Upgrade& step : StepsUpTo(upgradeLevel)) product = product * step.AttributesChange();
  return product;
}

AccessoryWeaponAttributes TankPart::GetAccessoryWeaponAttributes(int upgradeLevel) const {
  AccessoryWeaponAttributes product;
  for (const Upgrade& step : StepsUpTo(upgradeLevel))
    product = product * step.AccessoryWeaponAttributes();
  return product;
}

AccessoryWeaponAttributes TankPart::GetAccessoryWeaponAttributesForAbs(int upgradeLevel) const {
  AccessoryWeaponAttributes sum;
  for (const Upgrade& step : StepsUpTo(upgradeLevel)) {
    const AccessoryWeaponAttributes& change = step.AccessoryWeaponAttributes();
    // Scales are dropped here and biases added. A step with a replacement time bias of -0.5 adds
    // 0.5, so a shorter wait shows as a gain.
    sum = sum + AccessoryWeaponAttributes{ScaleBias::Biased(change.Damage().Bias()),
                                          ScaleBias::Biased(change.BulletCapacity().Bias()),
                                          ScaleBias::Biased(-change.BulletReplacementTime().Bias()),
                                          ScaleBias::Biased(change.AttackInterval().Bias())};
  }
  return sum;
}

void TankPart::Check(ContentCheck& check) const { check.Records("_upgrades", _upgrades); }

const UniquelyIdentifiedList<TankParts::UniquePartNameLevel>& TankParts::AllUpgrades() const {
  // The list is built only once, so steps must be loaded before the first call.
  if (_allUpgrades) return *_allUpgrades;
  std::vector<UniquePartNameLevel> all;
  for (const TankPartName name : kTankParts) {
    // The level is raised before it is stored, so the first step gets 1, the number by which
    // `TankPart` finds it.
    for (int level = 0; const TankPartUpgrade& step : (*this)[name])
      all.push_back({step.UniqueId(), name, ++level});
  }
  return _allUpgrades.emplace(std::move(all));
}

void TankParts::Check(ContentCheck& check) const {
  check.Record("_muzzle", _muzzle);
  check.Record("_turret", _turret);
  check.Record("_chassis", _chassis);
  check.Record("_track", _track);
  check.Record("_engine", _engine);
  check.Record("_accessoryWeapon", _accessoryWeapon);
}
