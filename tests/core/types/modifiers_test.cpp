/*
 * Checks the arithmetic of ScaleBias, then the keyed modifiers that combine their values into one
 * result through a calculator.
 */
#include "core/types/modifiers.h"

#include "core/types/scale_bias.h"
#include "support/engine/world_test.h"

namespace {

using namespace Modifiers;

TEST(ScaleBias, RoundsWholeStatsDown) {
  EXPECT_EQ(3 * ScaleBias(1.5f, 0.4f), 4);
  // -1 * 1 + 0.5 is -0.5, which goes down to -1; dropping the fraction would give 0.
  EXPECT_EQ(-1 * ScaleBias(1, 0.5f), -1);
  EXPECT_EQ(3 * ScaleBias::Infinity, INT32_MAX);
  EXPECT_EQ(ScaleBias(2, 3) * 4, ScaleBias(8, 3));
  EXPECT_EQ(ScaleBias(2, 3) * ScaleBias(4, 5), ScaleBias(8, 8));
  EXPECT_EQ(ScaleBias::One.ToString(), "ScaleBias [*1 +0]");
}

TEST(Modifiers, EagerOneAnnouncesEachRecalculation) {
  EagerModifier<uint16_t, float> armor{DefaultHighestCalculator(0.f)};
  std::vector<float> seen;
  Tracked listener;
  armor.OnRecalculated.Bind(&listener, [&] { seen.push_back(armor.Current()); });

  armor.Put(1, -0.5f);
  armor.Put(2, 0.3f);
  armor.Put(3, NAN);
  armor.Put(2, 0.2f);
  EXPECT_EQ(armor.Count(), 3);
  EXPECT_FALSE(armor.Remove(9));
  EXPECT_TRUE(armor.Remove(2));
  armor.Reset();

  // The base of 0 beats -0.5 and NaN, so they don't show. Each Put, the Remove that finds its key
  // and Reset announce once, six in all; the failed Remove(9) doesn't.
  EXPECT_THAT(seen, testing::ElementsAre(0, 0.3f, 0.3f, 0.2f, 0, 0));
  EXPECT_THROW(armor.Get(1), KeyNotFoundError);
}

TEST(Modifiers, ChangesMultiplyOrStack) {
  LazyModifier<int, ScaleBias> successive{DefaultCumulativeCalculator(ScaleBias::One)},
      stacking{AdditionCumulativeCalculator(ScaleBias::One)};
  EXPECT_EQ(stacking.Current(), ScaleBias::One);
  for (auto* modifier : {&successive, &stacking}) {
    modifier->Put(1, {1.1f, 2});
    modifier->Put(2, {1.2f, 3});
    EXPECT_EQ(modifier->Current().Bias(), 5);
  }
  // 1.1 times 1.2 gives 1.32, while stacking adds the gains: 1 + 0.1 + 0.2. The biases add up in
  // both.
  EXPECT_FLOAT_EQ(successive.Current().Scale(), 1.32f);
  EXPECT_FLOAT_EQ(stacking.Current().Scale(), 1.3f);
}

}  // namespace
