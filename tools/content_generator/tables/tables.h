// The definitions that follow from formulas.
#pragma once

#include <span>

#include "content_generator/output.h"
#include "content_generator/tank_design.h"

namespace ContentGenerator {

void AddTankTable(Output& output, std::span<const TankDesign> tanks);
// Ranks, leagues, player levels and VIP levels.
void AddLadders(Output& output);

// To two significant digits, as a price tag would have it.
inline int RoundFigure(double value) {
  int unit = 1;
  while (value / unit >= 100) unit *= 10;
  return static_cast<int>(std::lround(value / unit)) * unit;
}

}  // namespace ContentGenerator
