#pragma once

#include <array>

#include "data/tanks/tank_part_levels.h"

// How far one part of an owned tank has come.
struct PartNameLevelPair {
  TankPartName Name = TankPartName::Turret;
  int Level = 0;
  bool operator==(const PartNameLevelPair&) const = default;
};

// All parts with their levels, in the order of `kTankParts`.
inline std::array<PartNameLevelPair, kTankParts.size()> PairsOf(const TankPartLevels& levels) {
  std::array<PartNameLevelPair, kTankParts.size()> pairs;
  std::ranges::transform(kTankParts, pairs.begin(), [&](TankPartName name) {
    return PartNameLevelPair{name, levels[name]};
  });
  return pairs;
}
