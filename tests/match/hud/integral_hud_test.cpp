/*
 * Checks that the points counter ends on the right sum when changes overlap, and that two spawn
 * countdowns share one display in turn.
 */
#include "match/hud/status/integral_hud.h"

#include "support/game/hud_test.h"

namespace {

struct IntegralHudTest : HudTest {
  IntegralHud& counter = ui.Build<IntegralHud>();
};

TEST_F(IntegralHudTest, GainsAndLossesThatOverlapEachCountOnce) {
  EXPECT_EQ(ui.TextOf(counter, "_integralText"), "0");
  counter.Add(10);
  counter.Reduce(6);
  counter.Add(3);
  StepFor(1.5f);
  counter.Add(1);
  // After this the text must show 10 - 6 + 3 + 1 = 8.
  StepFor(4);
  EXPECT_EQ(ui.TextOf(counter, "_integralText"), "8");
  EXPECT_EQ(world.FindFirst<IntegralIncreaseItem>(), nullptr);
}

TEST_F(IntegralHudTest, TheSecondCountDownWaitsForTheFirst) {
  counter.ShowCountDown(2, true);
  counter.ShowCountDown(5, false);
  StepFor(0.5f);
  EXPECT_TRUE(ui.Visible(counter, "_appearNormalIntegral"));
  EXPECT_EQ(ui.TextOf(counter, "_spawnCountDownText"), "2");
  StepFor(2);
  EXPECT_TRUE(ui.Visible(counter, "_appearSpecialIntegral"));
  // The second has run since it was asked for: 5 - 2.5 leaves 2.5, shown as 3.
  EXPECT_EQ(ui.TextOf(counter, "_spawnCountDownText"), "3");
  StepFor(3);
  EXPECT_FALSE(ui.Visible(counter, "_spawnCountDown"));
}

}  // namespace
