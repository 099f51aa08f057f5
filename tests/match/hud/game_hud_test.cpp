#include "support/game/hud_test.h"

namespace {

TEST_F(HudTest, TakesItsSeatAndLearnsThePlayersTank) {
  TankController& own = Play();
  EXPECT_EQ(GameHud::Find(), hud.Get());
  EXPECT_EQ(hud->LocalPlayerTank(), &own);
  EXPECT_TRUE(hud->HaveTeam());
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

}  // namespace
