/*
 * Plays the crane's animation with a bare trolley and hook, and notes where the hook hangs when
 * each of its two events fires.
 */
#include "garage/chests/crane_controller.h"
#include "support/engine/world_test.h"

namespace {

using CraneTest = WorldTest;

TEST_F(CraneTest, ItMovesOverTheSlotLowersTheHookAndRaisesItAgain) {
  CraneController& crane = Add<CraneController>();
  crane._engine = &crane.Object().AddChild("Trolley");
  crane._hook = &crane._engine->AddChild("Hook");
  std::vector<Vector3> hookAtEvents;
  const auto note = [&] { hookAtEvents.push_back(crane._hook->Position()); };
  crane.EventPlayAudio.Bind(&crane, note);
  crane.EventFinishedCraneAnim.Bind(&crane, note);

  // Of the target only x counts: the hook is at (5, 0, 0) for the first event, 3 lower for the
  // second, and finally up again.
  crane.PlayAnimation({5, -9, 7});
  RunFor(4.5);
  EXPECT_THAT(hookAtEvents, testing::ElementsAre(Vector3(5, 0, 0), Vector3(5, -3, 0)));
  EXPECT_EQ(crane._hook->Position(), Vector3(5, 0, 0));
}

}  // namespace
