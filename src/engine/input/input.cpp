/*
 * Turns events that arrive at any time into a state that holds still for a frame. The `Feed`
 * methods queue closures; `BeginFrame` clears what lasted one frame, then runs them in order. A
 * closure that answers false is queued again for the next frame. So a tap fed as press and release
 * at once shows `Began` in one frame and `Ended` in the next.
 */
#include "engine/input/input.h"

#include "engine/world/world.h"

namespace engine {

Input::Input() { World::Current().On(Phase::Begin).Bind(this, &Input::BeginFrame); }

void Input::SetClipboard(std::string text) {
  if (writeSystemClipboard) writeSystemClipboard(text);
  _clipboard = std::move(text);
}

void Input::FeedKey(Key key, bool down) {
  if (key == Key::None) return;
  // Noted at once, not when applied, so that `GivesUp` can tell that a waiting press is already
  // over.
  if (key == Key::MouseLeft) FollowFinger(Touch::kMouse, down);
  _fed.push_back([=, this, frames = 0]() mutable {
    return ApplyKey(key, down) || (down && GivesUp(Touch::kMouse, frames));
  });
}

void Input::FeedText(std::string text) {
  _fed.push_back([this, text = std::move(text)] {
    // With some layouts a shortcut also sends its letter. Control and Alt together make characters.
    if (!Held(Key::Control) || Held(Key::Alt)) _keystrokes.push_back({text});
    return true;
  });
}

void Input::FeedMouseMove(Vector2 position) {
  _fed.push_back([=, this] { return ApplyMouseMove(position); });
}

void Input::FeedCapturedMouseMove(Vector2 delta) {
  // Leaves the pointer's position and its finger alone.
  _fed.push_back([=, this] { return _mouseDelta += delta, true; });
}

void Input::FeedWheel(Vector2 notches) {
  _fed.push_back([=, this] { return _wheel += notches, true; });
}

void Input::FeedTouch(int fingerId, TouchPhase phase, Vector2 position, float pressure) {
  const Touch touch{fingerId, phase, position, Vector2(0), pressure};
  FollowFinger(fingerId, !touch.IsOver());
  _fed.push_back([=, this, frames = 0]() mutable {
    return ApplyTouch(touch) || (phase == TouchPhase::Began && GivesUp(fingerId, frames));
  });
}

void Input::FollowFinger(int finger, bool down) {
  down ? void(_fingersDown.insert(finger)) : void(_fingersDown.erase(finger));
}

bool Input::GivesUp(int finger, int& frames) const {
  constexpr int kMostFrames = 3;
  // The count lives in the waiting closure. A press is dropped at its third failed try if the
  // finger has been lifted by then, and otherwise waits on.
  return ++frames >= kMostFrames && !_fingersDown.contains(finger);
}

void Input::FeedReleaseAll() {
  _fed.clear();  // A press that still waits must not come afterwards.
  _fingersDown.clear();
  _fed.push_back([this] {
    _up |= std::exchange(_held, {});
    for (Touch& touch : _touches) {
      if (!touch.IsOver()) touch.phase = TouchPhase::Canceled;
    }
    return true;
  });
}

void Input::BeginFrame() {
  _down = _up = {};
  _mouseDelta = _wheel = Vector2(0);
  _keystrokes.clear();
  // Must come before the loop, which would turn ended touches into `Stationary` ones that never
  // leave.
  std::erase_if(_touches, [](const Touch& touch) { return touch.IsOver(); });
  for (Touch& touch : _touches) {
    touch.phase = TouchPhase::Stationary;
    touch.delta = Vector2(0);
  }
  if (_fed.empty()) return;  // Most frames must allocate nothing.
  // What has to wait keeps neither keys nor other fingers waiting.
  for (auto& apply : std::exchange(_fed, {}))
    if (!apply()) _fed.push_back(std::move(apply));
}

bool Input::ApplyKey(Key key, bool down) {
  // The finger goes first: if it has to wait, no key state has changed yet and the whole call can
  // be repeated.
  if (key == Key::MouseLeft &&
      !ApplyTouch({Touch::kMouse, down ? TouchPhase::Began : TouchPhase::Ended, _mouse}))
    return false;
  const int index = static_cast<int>(key);
  // Only a change counts as `Down` or `Up`. A repeated press adds just a keystroke, and only for
  // keys listed before `Shift` in the enum.
  if (_held[index] != down) (down ? _down : _up).set(index);
  _held[index] = down;
  if (down && key < Key::Shift)
    _keystrokes.push_back({{}, key, Held(Key::Shift), Held(Key::Control)});
  return true;
}

bool Input::ApplyMouseMove(Vector2 position) {
  if (!ApplyTouch({Touch::kMouse, TouchPhase::Moved, position})) return false;
  _mouseDelta += position - std::exchange(_mouse, position);
  return true;
}

bool Input::ApplyTouch(const Touch& touch) {
  const bool begins = touch.phase == TouchPhase::Began;
  const auto known = std::ranges::find(_touches, touch.fingerId, &Touch::fingerId);
  if (known == _touches.end()) {
    // A move or an end without a beginning is dropped, as with mouse moves while the button is up.
    if (begins) _touches.push_back(touch);
    return true;
  }
  // In this frame the finger shows how it began or ended, so all that follows has to wait.
  if (known->IsOver() || known->phase == TouchPhase::Began) return false;

  // Several moves in one frame add up: from 0 to 3 to 5 gives a delta of 5.
  known->delta += touch.position - std::exchange(known->position, touch.position);
  known->pressure = touch.pressure;
  if (touch.IsOver())
    known->phase = touch.phase;
  else if (known->delta != Vector2(0))
    known->phase = TouchPhase::Moved;
  return true;
}

}  // namespace engine
