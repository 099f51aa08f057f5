#pragma once

#include "data/chests/chest_data.h"

// The best chests also hold what trains commanders. The store says so before one buys them.
inline int ServiceMedalsIn(const ChestData& chest) {
  constexpr int kPerLegendaryCard = 3;
  const int cards = chest.MinLegendaryCards();
  return cards > 1 ? cards * kPerLegendaryCard : 0;
}
