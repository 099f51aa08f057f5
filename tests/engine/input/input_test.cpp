/*
 * Feeds keys, mouse moves, touches and text to the world's Input and checks what a frame then
 * reports. What is fed waits until a frame runs, so the tests feed first and then step, mostly
 * through NextTouches and NextDownHeldUp. Changes to the same key that cannot share a frame are
 * spread over later ones, so both the order of feeding and the number of steps matter. The last
 * test comes in through SDL events and Deliver instead.
 */
#include "engine/input/input.h"

#include <SDL_events.h>

#include "engine/display/window_events.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

using enum TouchPhase;
using testing::ElementsAre;
using testing::FieldsAre;
using testing::IsEmpty;

class InputTest : public WorldTest {
 public:
  // Steps before it reads, so two calls look at two different frames.
  std::vector<Touch> NextTouches() {
    Frames();
    return {input.Touches().begin(), input.Touches().end()};
  }
  // A delta that is not given must be zero, and the fifth field may be anything.
  static auto Is(int finger, TouchPhase phase, Vector2 position, Vector2 delta = Vector2(0)) {
    return FieldsAre(finger, phase, position, delta, testing::_);
  }
  std::tuple<bool, bool, bool> NextDownHeldUp(Key key) {
    Frames();
    return {input.Down(key), input.Held(key), input.Up(key)};
  }

  Input& input = Service<Input>();
};

TEST_F(InputTest, AKeyGoesDownOnceHoweverOftenItRepeats) {
  input.FeedKey(Key::W, true);
  // Feeding alone changes nothing that can be read before the next frame.
  EXPECT_FALSE(input.Held(Key::W));
  EXPECT_THAT(NextDownHeldUp(Key::W), FieldsAre(true, true, false));
  input.FeedKey(Key::W, true);
  EXPECT_THAT(NextDownHeldUp(Key::W), FieldsAre(false, true, false));
  // Two presses have been fed by now, one before each frame, yet the list holds one keystroke.
  EXPECT_EQ(input.Keystrokes().size(), 1);
  input.FeedKey(Key::W, false);
  EXPECT_THAT(NextDownHeldUp(Key::W), FieldsAre(false, false, true));
  EXPECT_THAT(NextDownHeldUp(Key::W), FieldsAre(false, false, false));
}

TEST_F(InputTest, TwoClicksBetweenFramesAreBothSeenAtTheirPlaces) {
  // Both clicks are over before a frame runs. They then take four frames, a press and a release
  // each, and the second move waits too: the first click still ends at (10, 10).
  for (Vector2 place : {Vector2(10, 10), Vector2(50, 10)}) {
    input.FeedMouseMove(place);
    input.FeedKey(Key::MouseLeft, true);
    input.FeedKey(Key::MouseLeft, false);
  }
  for (Vector2 place : {Vector2(10, 10), Vector2(50, 10)}) {
    EXPECT_THAT(NextTouches(), ElementsAre(Is(Touch::kMouse, Began, place)));
    EXPECT_TRUE(input.Down(Key::MouseLeft));
    EXPECT_THAT(NextTouches(), ElementsAre(Is(Touch::kMouse, Ended, place)));
  }
  EXPECT_THAT(NextTouches(), IsEmpty());
}

// As a slow machine meets them.
TEST_F(InputTest, ManyTapsBetweenFramesKeepNothingElseWaitingAndMerge) {
  // Four clicks would fill eight frames. Those at 10 and 20 show in the first four, and those at
  // 30 and 40 get no touch of their own.
  for (const float x : {10, 20, 30, 40}) {
    input.FeedMouseMove({x, 10});
    input.FeedKey(Key::MouseLeft, true);
    input.FeedKey(Key::MouseLeft, false);
  }
  // Fed behind the clicks, finger 3 and W still arrive in the first frame, since only the mouse
  // button has a queue to wait for.
  input.FeedTouch(3, Began, {9, 9});
  input.FeedKey(Key::W, true);
  EXPECT_THAT(NextTouches(), ElementsAre(Is(Touch::kMouse, Began, {10, 10}), Is(3, Began, {9, 9})));
  EXPECT_TRUE(input.Held(Key::W));
  EXPECT_THAT(NextTouches(),
              ElementsAre(Is(Touch::kMouse, Ended, {10, 10}), Is(3, Stationary, {9, 9})));
  // The mouse's touch left the list after it ended, so its new one stands behind finger 3, which
  // stayed.
  EXPECT_THAT(NextTouches(),
              ElementsAre(Is(3, Stationary, {9, 9}), Is(Touch::kMouse, Began, {20, 10})));
  EXPECT_THAT(NextTouches(),
              ElementsAre(Is(3, Stationary, {9, 9}), Is(Touch::kMouse, Ended, {20, 10})));
  EXPECT_THAT(NextTouches(), ElementsAre(Is(3, Stationary, {9, 9})));
}

TEST_F(InputTest, FingersMoveEachByItself) {
  input.FeedTouch(7, Began, {0, 0});
  input.FeedTouch(3, Began, {9, 9});
  Frames();
  input.FeedTouch(7, Moved, {2, 0});
  // Two moves in one frame become one touch at the last place, with the whole way from (0, 0) as
  // its delta.
  input.FeedTouch(7, Moved, {5, 1});
  // Finger 4 never began, so its end makes no touch.
  input.FeedTouch(4, Ended, {1, 1});
  EXPECT_THAT(NextTouches(), ElementsAre(Is(7, Moved, {5, 1}, {5, 1}), Is(3, Stationary, {9, 9})));
}

TEST_F(InputTest, TypingKeepsItsOrderAndAShortcutTypesNoLetter) {
  input.FeedText("a");
  input.FeedKey(Key::Backspace, true);
  input.FeedKey(Key::Control, true);
  input.FeedKey(Key::V, true);
  // A Russian layout has this letter on the V key. With Control held the keystroke goes by the key
  // and the text is dropped.
  input.FeedText("м");
  Frames();
  EXPECT_THAT(
      std::vector(input.Keystrokes().begin(), input.Keystrokes().end()),
      ElementsAre(FieldsAre("a", Key::None, false, false),
                  FieldsAre("", Key::Backspace, false, false), FieldsAre("", Key::V, false, true)));
}

TEST_F(InputTest, TheWindowsEventsArriveInPixelsAndLosingTheFocusLetsGo) {
  const auto send = [&](SDL_Event event) { Deliver(event, {640, 360}, world); };
  // The window is 640 by 360 and y is turned to count from the bottom: x is 160 * 2 = 320, y is
  // (360 - 90) * 2 = 540.
  send({.motion = {.type = SDL_MOUSEMOTION, .x = 160, .y = 90}});
  send({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT}});
  send({.key = {.type = SDL_KEYDOWN, .keysym = {SDL_SCANCODE_ESCAPE}}});
  EXPECT_THAT(NextTouches(), ElementsAre(Is(Touch::kMouse, Began, {320, 540})));
  EXPECT_TRUE(input.Down(kBackKey));

  // No release is sent for the button or the key: losing the focus alone cancels the touch and
  // lets the key go.
  send({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}});
  EXPECT_THAT(NextTouches(), ElementsAre(Is(Touch::kMouse, Canceled, {320, 540})));
  EXPECT_FALSE(input.Held(kBackKey));

  send({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_MINIMIZED}});
  EXPECT_TRUE(world.IsPaused());
  send({.type = SDL_QUIT});
  EXPECT_TRUE(world.IsQuitting());
}

}  // namespace
}  // namespace engine
