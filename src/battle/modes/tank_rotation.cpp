/*
 * Chooses the slot of the next tank: a favourite among the first slots, else the first free one,
 * else the selected one again.
 */
#include "battle/modes/tank_rotation.h"

#include <algorithm>

int NextTankSlot(std::span<RotationSlot> slots, int selected, bool died, int turns) {
  if (died) slots[selected].rest = turns;
  // This call counts as a turn for the dead tank too: with `turns` at 3, its rest is 2 afterwards.
  for (RotationSlot& slot : slots) slot.rest = std::max(slot.rest - 1, 0);

  const int count = static_cast<int>(slots.size()), dead = died ? selected : 0;
  const auto isFree = [&](int i) { return i < count && slots[i].usable && slots[i].rest == 0; };
  // Without a death `dead` is 0, which makes slot 1 the favourite whether or not slot 0 is free.
  const int favourite = isFree(0) ? (dead == 0 ? 1 : 0) : (dead == 1 ? 2 : 1);
  if (isFree(favourite)) return favourite;
  for (int i = 0; i < count; ++i) {
    if (isFree(i)) return i;
  }
  slots[selected].rest = 0;
  return selected;
}
