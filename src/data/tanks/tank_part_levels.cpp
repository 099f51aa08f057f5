/*
 * Keeps how many upgrade steps each part of a tank has taken and combines those steps into one
 * change. The queries go through `Product`, which asks each part for its change at a given level
 * and multiplies the results. They differ in the levels they pass: the stored ones, a set so high
 * that it means every step, or a copy with one level replaced. Stored levels are written in `Set`,
 * which raises `Changed`.
 */
#include "data/tanks/tank_part_levels.h"

namespace {

// No part has this many steps, and `TankPart` clamps a level to its own count, so these values
// select all steps of each part.
constexpr TankPartLevelsInfo kAllSteps{INT_MAX, INT_MAX, INT_MAX, INT_MAX, INT_MAX, INT_MAX};

template <class Change>
Change Product(const TankParts& parts, const TankPartLevelsInfo& levels,
               Change (TankPart::*changeAt)(int) const) {
  Change product;
  for (const TankPartName name : kTankParts)
    product = product * (parts[name].*changeAt)(levels[name]);
  return product;
}

}  // namespace

int TankPartLevels::TotalUpgrades() const {
  return Muzzle() + Turret() + Chassis() + Track() + Engine();
}

void TankPartLevels::Set(TankPartName name, int level) {
  // Clamping comes first, so stored levels stay between 0 and the part's count: with three steps,
  // 5 is stored as 3 and -1 as 0.
  level = Clamp(level, 0, GetMaxLevel(name));
  // The new level is in place before the event, so handlers read it; a level that is the same
  // after clamping raises nothing.
  if (std::exchange(_levels[name], level) != level) Changed.Raise(name);
}

void TankPartLevels::SetFromInfo(const Info& info) {
  // Raises `Changed` once for each part that differs. A handler called midway still sees the old
  // levels of the later parts.
  for (const TankPartName name : kTankParts) Set(name, info[name]);
}

TankPartLevels::Info TankPartLevels::With(TankPartName name, int level) const {
  // Works on a copy, so a preview neither alters the tank nor raises an event.
  Info levels = _levels;
  levels[name] = level;
  return levels;
}

TankAttributesChange TankPartLevels::GetAttributesChange() const {
  return Product(*_parts, _levels, &TankPart::GetAttributesChange);
}

TankAttributesChange TankPartLevels::GetMaxedAttributesChange() const {
  return Product(*_parts, kAllSteps, &TankPart::GetAttributesChange);
}

TankAttributesChange TankPartLevels::GetAttributesChangeForUpgrade(TankPartName name,
                                                                   int level) const {
  return Product(*_parts, With(name, level), &TankPart::GetAttributesChange);
}

AccessoryWeaponAttributes TankPartLevels::GetAccessoryWeaponAttributes() const {
  return Product(*_parts, _levels, &TankPart::GetAccessoryWeaponAttributes);
}

AccessoryWeaponAttributes TankPartLevels::GetMaxedAccessoryWeaponAttributes() const {
  return Product(*_parts, kAllSteps, &TankPart::GetAccessoryWeaponAttributes);
}

AccessoryWeaponAttributes TankPartLevels::GetAccessoryWeaponAttributesForUpgrade(TankPartName name,
                                                                                 int level) const {
  return Product(*_parts, With(name, level), &TankPart::GetAccessoryWeaponAttributes);
}

AccessoryWeaponAttributes TankPartLevels::GetAccessoryWeaponAttributesForAbs() const {
  return Product(*_parts, _levels, &TankPart::GetAccessoryWeaponAttributesForAbs);
}

AccessoryWeaponAttributes TankPartLevels::GetAccessoryWeaponAttributesForUpgradeForAbs(
    TankPartName name, int level) const {
  return Product(*_parts, With(name, level), &TankPart::GetAccessoryWeaponAttributesForAbs);
}

std::string TankPartLevels::ToString() const {
  return fmt::format("UpgradeLevels [Muzzle={}, Turret={}, Chassis={}, Track={}, Engine={}]",
                     Muzzle(), Turret(), Chassis(), Track(), Engine());
}
