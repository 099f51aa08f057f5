/*
 * Checks the order in which NextTankSlot hands out three slots, by feeding each choice back in as
 * the selected slot.
 */
#include "battle/modes/tank_rotation.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// The slots chosen after each of four deaths.
std::vector<int> Turns(std::array<RotationSlot, 3> slots, int selected) {
  const auto usable = static_cast<int>(std::ranges::count(slots, true, &RotationSlot::usable));
  std::vector<int> turns;
  while (turns.size() < 4) turns.push_back(selected = NextTankSlot(slots, selected, true, usable));
  return turns;
}

TEST(TankRotation, EveryUsableTankGetsItsTurn) {
  EXPECT_THAT(Turns({{{true}, {true}, {true}}}, 0), ElementsAre(1, 2, 0, 1));
  // Slot 1 leads to 2 in the row above but to 0 here, so the choice depends on more than the
  // selected index: the slots carry their rest from call to call.
  EXPECT_THAT(Turns({{{true}, {true}, {true}}}, 1), ElementsAre(0, 2, 1, 0));
  EXPECT_THAT(Turns({{{true}, {false}, {true}}}, 0), ElementsAre(2, 0, 2, 0));
  EXPECT_THAT(Turns({{{false}, {false}, {true}}}, 2), ElementsAre(2, 2, 2, 2));
}

TEST(TankRotation, NeverPicksAnEmptyOrRestingSlot) {
  std::array<RotationSlot, 3> gap{{{true}, {false}, {true}}}, resting{{{true}, {true, 2}, {true}}};
  EXPECT_EQ(NextTankSlot(gap, 2, false, 2), 0);
  EXPECT_EQ(NextTankSlot(resting, 2, false, 3), 0);

  // Both other tanks are resting, so the selected one goes out again at once.
  std::array<RotationSlot, 3> last{{{true, 3}, {true}, {true, 2}}};
  EXPECT_EQ(NextTankSlot(last, 1, true, 3), 1);
  EXPECT_EQ(last[1].rest, 0);
}

}  // namespace
