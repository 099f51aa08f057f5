/*
 * Feeds fingers, mouse and keys to the battle controls and checks what comes out of them: the
 * stick's value, the turret's rotation, the shots, and the motion of the tank itself. The first
 * test looks at the response to a drag alone, without a world. The others share a fixture whose
 * pointers and keys feed the input, and let time run so that the controls and the tank can act on
 * it.
 */
#include "battle/input/touch_drag.h"
#include "engine/canvas/graphics/touch_area.h"
#include "support/battle/controls_test.h"

namespace {

using testing::AllOf;
using testing::Gt;
using testing::Lt;

TEST(DragResponse, GainsWithTimeIsCappedAndSlowsInTheScope) {
  const DragResponse response;
  // At time 0 a drag of 2 turns by 4.125 a unit, and at 0.3 by 10. A drag of 9 would then pass 45
  // and is held there, and scope level 2 leaves a sixth of that, 7.5.
  EXPECT_FLOAT_EQ(response.Turn(2, 0, 0), 8.25f);
  EXPECT_FLOAT_EQ(response.Turn(-2, 0.3f, 0), -20);
  EXPECT_FLOAT_EQ(response.Turn(9, 1, 0), 45);
  EXPECT_FLOAT_EQ(response.Turn(9, 1, 2), 7.5f);
}

TEST_F(ControlsTest, TwoFingersDriveAndAimAtOnce) {
  left.Press({200, 150});
  left.MoveBy({0, 40});
  EXPECT_EQ(controls->JoystickValue(), Vector2(0, 0.5f));
  // The finger is now (30, 340) from where it landed, far beyond the 80 or so that mean a full
  // stick, so the value is cut back to length 1.
  left.MoveBy({30, 300});
  EXPECT_NEAR(glm::length(controls->JoystickValue()), 1, 1e-5);
  EXPECT_EQ(controls->TurretRotation(), 0);

  right.Press({900, 400});
  right.MoveBy({200, 0}, 30);
  RunFor(0.5);
  EXPECT_THAT(controls->TurretRotation(), AllOf(Gt(35), Lt(55)));
  EXPECT_GT(tank->Position().z, 1002);
  EXPECT_NEAR(DeltaAngle(camera->Object().EulerAngles().y, Aim()), 0, 1);

  left.Release();
  right.Release();
  Frames();
  // Letting go must clear the direction in the pending input as well, or the tank would drive on.
  // Neither finger may have counted as a tap.
  EXPECT_EQ(tank->PendingInput().direction, Vector2(0));
  EXPECT_EQ(shots, 0);
}

TEST_F(ControlsTest, ASecondFingerDoesNotTakeTheStick) {
  left.Press({200, 150});
  left.MoveBy({0, 100});
  right.Press({400, 200});
  right.MoveBy({100, 0});
  right.Release();
  EXPECT_EQ(controls->JoystickValue(), Vector2(0, 1));
  EXPECT_EQ(controls->TurretRotation(), 0);
}

TEST_F(ControlsTest, AfterADragTheHullComesRoundToTheAimAndDrivesStraight) {
  struct Case {
    float drag;
    Key key;
  };
  // The cases run in one world, and each starts with the hull and aim as the last one left them.
  // That is why the key is released at the end of every pass.
  for (const auto [drag, key] : {Case{200, Key::W}, {-400, Key::W}, {650, Key::W}, {200, Key::S}}) {
    SCOPED_TRACE(drag);
    right.Press({640, 500});
    right.MoveBy({drag, 0}, 30);
    right.Release();
    RunFor(0.5);
    const float aim = Aim();
    // Without a clear gap between hull and aim the checks below would pass with nothing to do.
    ASSERT_GT(std::abs(DeltaAngle(tank->Motion().rotation, aim)), 30);

    input.FeedKey(key, true);
    RunFor(3);
    // The aim keeps its direction in the world while the hull turns beneath it, so the turret has
    // to turn back by as much as the hull comes round.
    EXPECT_NEAR(DeltaAngle(Aim(), aim), 0, 0.1);
    EXPECT_NEAR(DeltaAngle(tank->Motion().rotation, aim), 0, 1);
    EXPECT_NEAR(tank->Motion().turnVelocity, 0, 3);
    // Backwards the speed is negative, and the sign is turned so that one check serves both keys.
    EXPECT_GT(tank->Velocity() * (key == Key::W ? 1 : -1), 5);
    input.FeedKey(key, false);
  }
}

TEST_F(ControlsTest, ASidewaysStickTurnsHullAndAimTogetherWhereverTheAimIs) {
  right.Press({900, 500});
  right.MoveBy({-500, 0}, 30);
  right.Release();
  RunFor(0.5);
  const float aim = Aim(), hull = tank->Motion().rotation;
  HoldKey(Key::D, 1);
  RunFor(0.2);
  EXPECT_GT(DeltaAngle(aim, Aim()), 40);
  // Hull and aim go through the same angle, so the offset between them that the drag made is kept.
  EXPECT_NEAR(DeltaAngle(aim, Aim()), DeltaAngle(hull, tank->Motion().rotation), 3);
}

TEST_F(ControlsTest, TheMouseMovesTheStickByItsRingWithoutAimingOrFiring) {
  input.FeedMouseMove({170, 200});
  // A press this short would be a tap elsewhere; on the stick it must not fire.
  HoldKey(Key::MouseLeft, 0.05);
  input.FeedKey(Key::MouseLeft, true);
  Frames();
  // The mouse is measured from a fixed middle, here (170, 160): 40 above it is half a stick, as
  // with a finger, and a point far to the right is cut to (1, 0).
  EXPECT_EQ(controls->JoystickValue(), Vector2(0, 0.5f));
  input.FeedMouseMove({600, 160});
  RunFor(0.3);
  EXPECT_EQ(controls->JoystickValue(), Vector2(1, 0));
  input.FeedKey(Key::MouseLeft, false);
  RunFor(0.2);
  EXPECT_EQ(controls->JoystickValue(), Vector2(0));
  EXPECT_EQ(controls->TurretRotation(), 0);
  EXPECT_EQ(shots, 0);
}

TEST_F(ControlsTest, TheMouseAimsFromBesideTheStickAndAlikeAtAnyFrameRate) {
  // Moves the mouse by 400 in about a second, cut into the given number of frames, and returns how
  // far the turret turned. The start beside the stick must leave the stick at zero.
  const auto sweep = [&](int frames) {
    const float before = controls->TurretRotation();
    input.FeedMouseMove({100, 40});
    input.FeedKey(Key::MouseLeft, true);
    for (int frame = 0; frame <= frames; ++frame) {
      input.FeedMouseMove({100 + 400.f * frame / frames, 40});
      world.Step(1.0 / frames);
    }
    EXPECT_EQ(controls->JoystickValue(), Vector2(0));
    input.FeedKey(Key::MouseLeft, false);
    RunFor(0.5);
    return controls->TurretRotation() - before;
  };
  const float slow = sweep(20), fast = sweep(120);
  EXPECT_THAT(fast, AllOf(Gt(75), Lt(105)));
  EXPECT_NEAR(slow, fast, 8);
}

TEST_F(ControlsTest, KeysDriveUnlessTheStickIsOffOrThePlayerTypes) {
  input.FeedKey(Key::W, true);
  input.FeedKey(Key::D, true);
  Frames();
  // Two keys give the full value on both axes, longer than 1, unlike the stick under a finger.
  EXPECT_EQ(controls->JoystickValue(), Vector2(1, 1));
  controls->SetLimitForwardMove(true);
  Frames();
  // The limit takes away the sideways part and leaves the forward one.
  EXPECT_EQ(controls->JoystickValue(), Vector2(0, 1));
  input.typing = true;
  Frames();
  EXPECT_EQ(controls->JoystickValue(), Vector2(0));
  input.typing = false;
  controls->SetJoystickEnabled(false);
  Frames();
  EXPECT_EQ(controls->JoystickValue(), Vector2(0));
}

TEST_F(ControlsTest, AStrokeOfSpaceWithinOneFrameFires) {
  // Both events arrive before any frame runs, so at the frame the key is already up. The stroke
  // has to be remembered apart from the key's state, fire once, and leave no pending fire behind.
  input.FeedKey(Key::Space, true);
  input.FeedKey(Key::Space, false);
  RunFor(0.2);
  EXPECT_EQ(shots, 1);
  EXPECT_FALSE(tank->PendingInput().fire);
}

TEST_F(ControlsTest, AKeyThatIsLetGoWhileALessonTurnsTheTurretNoLongerFires) {
  input.FeedKey(Key::Space, true);
  RunFor(0.2);
  // The forced input comes between press and release, which could make the release go unnoticed
  // and leave the tank firing.
  controls->ForceInput(0, false);
  input.FeedKey(Key::Space, false);
  RunFor(0.1);
  EXPECT_FALSE(tank->PendingInput().fire);
}

TEST_F(ControlsTest, OnlyAShortTapOnTheFieldFires) {
  TouchArea& button = AddPart<TouchArea>(canvas, "Button");
  button.Rectangle().Place(Alignment::LowerRight, {0, 0}, {200, 200});
  button.Object().tag = TouchDrag::kDontIgnoreDrag;
  // The tag lets a drag that begins on the button turn the turret, yet a tap there is no shot.
  right.Tap(button);
  right.Drag(button, {-100, 0});
  EXPECT_LT(controls->TurretRotation(), -10);

  right.Press({900, 400});
  // A quarter of a second is already too long for a tap.
  RunFor(0.25);
  right.Release();
  controls->SetShotDisabled(true);
  right.Tap({900, 400});
  RunFor(0.2);
  EXPECT_EQ(shots, 0);

  controls->SetShotDisabled(false);
  // The same tap as before, now allowed, shows that it was the ban alone that held the shot back.
  right.Tap({900, 400});
  RunFor(0.2);
  EXPECT_EQ(shots, 1);
}

TEST_F(ControlsTest, AHeldButtonFiresAfterHalfASecondAndStopsWhateverTheTankAllowsByThen) {
  tank->SetAllowFireHold(true);
  controls->FireHold(true);
  RunFor(0.4);
  EXPECT_EQ(shots, 0);
  RunFor(0.2);
  EXPECT_EQ(shots, 1);
  // Permission is withdrawn before the release. If the release were ignored for lack of it, the
  // hold would go on and fire again within the ten seconds.
  tank->SetAllowFireHold(false);
  controls->FireHold(false);
  RunFor(10);
  EXPECT_EQ(shots, 1);
}

TEST_F(ControlsTest, TheRightButtonStepsThroughTheScope) {
  const Camera& lens = *Camera::Main();
  for (int level = 1; level <= tank->MaxScopeLevel(); ++level) {
    HoldKey(Key::MouseRight, 0.05);
    // The field of view is 20 at level 1 and 10 at level 2, and one press past the last level
    // returns it to 60.
    EXPECT_FLOAT_EQ(lens.fieldOfView, 20.f / level);
    EXPECT_FLOAT_EQ(lens.Object().Position().y, level == 1 ? 1.2f : 1.8f);
    EXPECT_NEAR(lens.Object().Forward().y, 0, 1e-5);
  }
  EXPECT_TRUE(tank->ScopeActive());
  HoldKey(Key::MouseRight, 0.05);
  EXPECT_EQ(lens.fieldOfView, 60);
}

}  // namespace
