// The ways from the cards for part upgrades to the upgrade that each is best for.
#pragma once

#include <memory>
#include <vector>

#include "data/fwd.h"

enum class TankPartName;

// A part of a tank of the troop.
struct PartPlace {
  int slot = 0;
  TankPartName part{};
};

// The highest part that can be upgraded and paid now, on the first tank that has any.
PartPlace PlaceForDiscount();
// The running upgrade that ends last, on the first tank that has any.
PartPlace PlaceOfRunningUpgrade();
// Makes that slot's tank the one in use, and opens the upgrades with the part selected.
void ShowPart(PartPlace place);
