/*
 * Checks the three ways a value moves over time: curves evaluated directly, tweens and sequences
 * bound to an owner, and the states of an Animator. The latter two advance only while RunFor lets
 * the world's time pass, so each test alternates between changing something and running for a
 * while. Callbacks collect what ended, and in which order.
 */
#include "engine/animation/animator.h"
#include "engine/animation/curve.h"
#include "engine/animation/tween.h"
#include "engine/fields/mapping.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

using testing::ElementsAre;
using Animation = WorldTest;

TEST(Curve, PassesThroughItsKeysAndHoldsItsEnds) {
  // The keys are given out of order and have to be sorted by time.
  const Curve hill{{2, 0}, {0, 0}, {1, 4}};
  EXPECT_EQ(hill.Evaluate(-1), 0);
  EXPECT_EQ(hill.Evaluate(1), 4);
  EXPECT_EQ(hill.Evaluate(9), 0);
  EXPECT_FLOAT_EQ(Curve::Linear(1, 10, 3, 20).Evaluate(1.5f), 12.5f);
  // Smoothing by 3t² - 2t³: 0.1875 - 0.03125 = 0.15625.
  EXPECT_FLOAT_EQ(Curve::EaseInOut(0, 0, 1, 1).Evaluate(0.25f), 0.15625f);

  const auto range = FromJson<MinMaxCurve>(*Json::Parse(R"({"min": 2, "max": [[0, 4], [1, 8]]})"));
  // A plain number stands for a constant curve. At time 1 the bounds are 2 and 8, and 0.5 picks
  // the middle, 5.
  EXPECT_FLOAT_EQ(range->Evaluate(1, 0.5f), 5);
  EXPECT_EQ(FromJson<MinMaxCurve>(WriteJson(*range))->max, range->max);
}

TEST_F(Animation, TweenEndsOnItsValueOrSilentlyWithItsOwner) {
  Component& owner = Add();
  float value = -1;
  int completed = 0;
  auto start = [&] {
    return TweenFloat(owner, 0, 10, 1, [&](float v) { value = v; },
                      {.ease = Ease::Linear, .onComplete = [&] { ++completed; }});
  };
  start();
  // An inactive owner does not stop the tween; only destroying it does.
  owner.SetActive(false);
  RunFor(0.5);
  EXPECT_NEAR(value, 5, 0.01);
  RunFor(0.6);
  EXPECT_EQ(value, 10);
  start().Kill();
  start().Complete();
  const Tween orphan = start();
  owner.Object().DestroyNow();
  RunFor(2);
  EXPECT_FALSE(orphan.IsPlaying());
  // The first run and Complete() count. Kill() and the owner's destruction end a tween without the
  // callback.
  EXPECT_EQ(completed, 2);
}

TEST_F(Animation, KeptSequenceTakesMoreStepsAfterItsEnd) {
  std::vector<int> calls;
  const Tween sequence(Add(), {.keep = true});
  sequence.AppendInterval(0.2f).AppendCallback([&] { calls.push_back(1); });
  RunFor(1);
  // The new interval counts from now and not from the original end, or the second callback would
  // already be due at the next step.
  sequence.AppendInterval(0.2f).AppendCallback([&] { calls.push_back(2); });
  RunFor(0.1);
  EXPECT_THAT(calls, ElementsAre(1));
  RunFor(0.2);
  EXPECT_THAT(calls, ElementsAre(1, 2));
}

TEST_F(Animation, AnimatorEndsEachStateOnceAndStandsStillWhenDisabled) {
  auto& animator = Add<Animator>();
  // Open and Gone are not listed here and still work as states that end.
  animator.states = {{.name = "Hiding", .next = "Gone"}};
  animator.transitions = {{"Open", false, "Hiding"}};
  std::vector<std::string> ended;
  animator.Ended.Bind(&animator, [&](const std::string& state) { ended.push_back(state); });

  animator.SetBool("Open", true);
  animator.SetEnabled(false);
  RunFor(1);
  EXPECT_EQ(animator.NormalizedTime(), 0);
  animator.SetEnabled(true);
  RunFor(1);
  // Time goes on counting long after the state's end, yet Ended is raised once for it.
  EXPECT_GT(animator.NormalizedTime(), 9);
  animator.SetBool("Open", false);
  RunFor(1);
  EXPECT_THAT(ended, ElementsAre("Open", "Hiding", "Gone"));
}

}  // namespace
}  // namespace engine
