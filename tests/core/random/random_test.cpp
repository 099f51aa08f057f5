#include "core/random/random_children_enabler.h"
#include "core/random/random_generator.h"
#include "core/random/random_picks.h"
#include "support/engine/world_test.h"

namespace {

using Framework::RandomGenerator;
using testing::ElementsAre;
using RandomTest = WorldTest;

TEST_F(RandomTest, ASeedFixesTheSequence) {
  RandomGenerator::XorShift bits(1);
  EXPECT_EQ(bits.Get(), 3690984874u);
  EXPECT_EQ(bits.Get(), 2346916618u);
  // The largest integer maps to exactly 1, so the upper end of a float draw can occur.
  EXPECT_EQ(RandomGenerator::XorShift::GetFloatFromInt(~0u), 1);
}

TEST_F(RandomTest, WholeRangesLeaveOutTheirSecondEnd) {
  RandomGenerator generator(7);
  EXPECT_EQ(generator.Range(5, 5), 5);
  EXPECT_EQ(generator.Seed(), 7);
  std::set<int> up, down;
  for (int i = 0; i < 100; ++i) {
    up.insert(generator.Range(2, 5));
    down.insert(generator.Range(5, 2));
    // The width of this range doesn't fit a signed 32-bit integer, so the calculation has to avoid
    // overflow.
    EXPECT_NE(generator.Range(INT32_MIN, INT32_MAX), INT32_MAX);
  }
  EXPECT_THAT(up, ElementsAre(2, 3, 4));
  // The first end is included even when it is the larger one, so 5 can be drawn and 2 can't.
  EXPECT_THAT(down, ElementsAre(3, 4, 5));
}

TEST_F(RandomTest, PicksVaryWithinOneFrame) {
  const std::vector items{1, 2, 3};
  std::set<std::vector<int>> orders;
  std::set<int> picks;
  for (int i = 0; i < 200; ++i) {
    orders.insert(Randomize(items));
    picks.insert(RandomElement(items));
  }
  // Three items have 6 orders, and calls within one frame must reach them all, which a seed taken
  // from the frame time wouldn't allow.
  EXPECT_EQ(orders.size(), 6);
  EXPECT_THAT(picks, ElementsAre(1, 2, 3));
  EXPECT_EQ(RandomElement(std::vector<int>()), 0);
}

// Always draws the same share of a range.
struct FixedRandom : Framework::IRandom {
  float Value() override { return share; }
  float Range(float min, float max) override { return Lerp(min, max, share); }
  int Range(int min, int) override { return min; }
  float share = 0;
};

TEST_F(RandomTest, ShowsAllChildrenNoneOrOneByWeight) {
  const auto random = std::make_shared<FixedRandom>();
  Framework::RandomChildrenEnabler::SetRandom(random);
  // Weights are 1 for "a" by default, 2 for "b" and 0 for "c", so the total is 3. A draw of 0.3
  // gives 0.9 and falls to "a", 0.99 gives 2.97 and falls to "b". A draw of 1 lands on the total
  // itself, past every share, and yields the first child.
  const struct {
    float chance, exclusiveChance, draw;
    const char* shown;
  } cases[] = {{0, 0, 0, ""},          {0.5f, 0, 0.5f, "abc"}, {0.5f, 1, 0.6f, ""},
               {1, 0.5f, 0.6f, "abc"}, {1, 1, 0.3f, "a"},      {1, 1, 0.99f, "b"},
               {1, 1, 1, "a"}};
  for (const auto& [chance, exclusiveChance, draw, expected] : cases) {
    random->share = draw;
    SceneObject& bush = Add<Framework::RandomChildrenEnabler>(chance, exclusiveChance).Object();
    bush.AddChild("a");
    bush.AddChild("b", false).AddComponent<Framework::RandomWeight>(2);
    bush.AddChild("c").AddComponent<Framework::RandomWeight>(0);
    Frames();
    std::string shown;
    for (const SceneObject* child : bush.Children())
      shown += child->ActiveSelf() ? child->name : "";
    EXPECT_EQ(shown, expected);
  }
}

}  // namespace
