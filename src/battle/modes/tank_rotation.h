// Which tank comes next: a destroyed one rests until the player's others have had their turn.
#pragma once

#include <span>

struct RotationSlot {
  bool usable = false;
  int rest = 0;  // The deaths that it still has to sit out.
};

// One death has passed: every rest grows shorter, and the answer is the slot to go on with. The
// `selected` slot begins a rest of `turns` deaths, this one included, if it is the one that `died`.
int NextTankSlot(std::span<RotationSlot> slots, int selected, bool died, int turns);
