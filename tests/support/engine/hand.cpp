/*
 * Plays gestures as input events, and steps the world after them so that it reacts before the
 * next. Touches share one remembered position: a press sets it, moves shift it, and a release
 * happens wherever it was left.
 */
#include "support/engine/hand.h"

#include "engine/canvas/layout/layout.h"

namespace engine {

Spot::Spot(SceneObject& object) {
  // The rectangle is read once, here, so a layout that is still due has to be done first.
  RebuildNow(object);
  pixel = RectOf(object).ScreenRect().Center();
}

void Hand::Feed(TouchPhase phase) {
  GetInput().FeedTouch(_fingerId, phase, _position);
  Frame();
}

void Hand::Tap(Spot spot) {
  Press(spot);
  Release();
}

void Hand::Press(Spot spot) {
  _position = spot.pixel;
  Feed(TouchPhase::Began);
}

void Hand::MoveBy(Vector2 pixels, int frames) {
  const Vector2 from = _position;
  for (int frame = 1; frame <= frames; ++frame) {
    // Each step counts from the start, so rounding errors do not add up: 60 pixels in 6 frames go
    // to 10, 20 and so on up to 60.
    _position = from + pixels * float(frame) / float(frames);
    Feed(TouchPhase::Moved);
  }
}

void Hand::Release() { Feed(TouchPhase::Ended); }

void Hand::Drag(Spot from, Vector2 pixels) {
  constexpr int kRestingFrames = 24;
  Press(from);
  MoveBy(pixels);
  // The finger stays down without moving for 24 frames, 0.4 seconds, so the release does not
  // follow straight on a movement.
  for (int frame = 0; frame < kRestingFrames; ++frame) Frame();
  Release();
}

void Hand::Flick(Spot from, Vector2 pixels) {
  Press(from);
  MoveBy(pixels);
  Release();
}

void Hand::Wheel(Spot spot, float notches) {
  GetInput().FeedMouseMove(spot.pixel);
  GetInput().FeedWheel({0, notches});
  Frame();
}

void Hand::Type(std::string text) {
  GetInput().FeedText(std::move(text));
  Frame();
}

void Hand::Stroke(Key key, Key held) {
  // The first round presses and the second lets go, with a frame for each. The held key is fed
  // first, so it is already down when the other arrives.
  for (const bool down : {true, false}) {
    if (held != Key::None) GetInput().FeedKey(held, down);
    GetInput().FeedKey(key, down);
    Frame();
  }
}

}  // namespace engine
