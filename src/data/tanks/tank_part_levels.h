#pragma once

#include "data/tanks/tank_parts.h"
#include "engine/world/event.h"

// `TankData::PartCollection::UpgradeLevels`: how many steps each part of one owned tank has taken.
class TankPartLevels {
 public:
  using Info = TankPartLevelsInfo;

  explicit TankPartLevels(const TankParts& parts) : _parts(&parts) {}

  int operator[](TankPartName name) const { return _levels[name]; }
  int Muzzle() const { return _levels.Muzzle(); }
  int Turret() const { return _levels.Turret(); }
  int Chassis() const { return _levels.Chassis(); }
  int Track() const { return _levels.Track(); }
  int Engine() const { return _levels.Engine(); }
  int AccessoryWeapon() const { return _levels.AccessoryWeapon(); }
  const Info& AsInfo() const { return _levels; }
  int GetMaxLevel(TankPartName name) const { return (*_parts)[name].Count(); }
  // The steps of all parts except the accessory weapon.
  int TotalUpgrades() const;

  // Clamped to the levels that the part has.
  void Set(TankPartName name, int level);
  void SetFromInfo(const Info& info);
  // True only for the next level or, if the part is at its maximum, for that.
  bool CanUpgrade(TankPartName name, int level) const {
    return level == std::min((*this)[name] + 1, GetMaxLevel(name));
  }

  // Each of these: at the present levels, at the highest, and with one part at another level.
  TankAttributesChange GetAttributesChange() const;
  TankAttributesChange GetMaxedAttributesChange() const;
  TankAttributesChange GetAttributesChangeForUpgrade(TankPartName name, int level) const;
  AccessoryWeaponAttributes GetAccessoryWeaponAttributes() const;
  AccessoryWeaponAttributes GetMaxedAccessoryWeaponAttributes() const;
  AccessoryWeaponAttributes GetAccessoryWeaponAttributesForUpgrade(TankPartName name,
                                                                   int level) const;
  // In the results of these two, only the replacement time is meaningful.
  AccessoryWeaponAttributes GetAccessoryWeaponAttributesForAbs() const;
  AccessoryWeaponAttributes GetAccessoryWeaponAttributesForUpgradeForAbs(TankPartName name,
                                                                         int level) const;

  std::string ToString() const;

  Event<TankPartName> Changed;

 private:
  Info With(TankPartName name, int level) const;

  const TankParts* _parts;
  Info _levels;
};
