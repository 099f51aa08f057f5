#pragma once

#include <bitset>
#include <deque>
#include <functional>
#include <set>
#include <span>
#include <string>
#include <vector>

#include "engine/math/vectors.h"
#include "engine/world/ref.h"

namespace engine {

// clang-format off
// Letters are named by their place on a US keyboard, so that W, A, S and D lie together everywhere.
enum class Key {
  None,
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
  Enter, Escape, Backspace, Tab, Space, Delete, Home, End, PageUp, PageDown, Left, Right, Up, Down,
  Shift, Control, Alt,
  MouseLeft, MouseRight, MouseMiddle,
};
// clang-format on

// The "back" key of a phone.
inline constexpr Key kBackKey = Key::Escape;

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
  static constexpr int kMouse = -1;

  int fingerId = 0;
  TouchPhase phase = TouchPhase::Began;
  Vector2 position{0}, delta{0};
  float pressure = 1;

  bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }
};

// One step of typing: a text, or a key that went down or repeats.
struct Keystroke {
  std::string text;
  Key key = Key::None;
  bool shift = false, control = false;
};

// Fingers, mouse and keys as they stand in this frame; a service. Positions are screen pixels from
// the lower left. What is fed takes effect at the next Phase::Begin: whoever reads it in that phase
// asks for the service before binding. A press is always seen for a frame at its own place, however
// soon the move or the release follows.
class Input : public Tracked {
 public:
  Input();

  // Mouse buttons are keys. `Down` and `Up` hold for the one frame of the change.
  bool Down(Key key) const { return _down[static_cast<int>(key)]; }
  bool Held(Key key) const { return _held[static_cast<int>(key)]; }
  bool Up(Key key) const { return _up[static_cast<int>(key)]; }

  Vector2 MousePosition() const { return _mouse; }
  Vector2 MouseDelta() const { return _mouseDelta; }
  // In notches; y is positive away from the user.
  Vector2 Wheel() const { return _wheel; }

  // In the order in which they began. One that ended is listed for a last frame. The left mouse
  // button is a finger too, with the id `Touch::kMouse`.
  std::span<const Touch> Touches() const { return _touches; }
  std::span<const Keystroke> Keystrokes() const { return _keystrokes; }

  // Set while a text field has the focus: the window then delivers text, and games leave the keys
  // alone.
  bool typing = false;
  // Hides the pointer and keeps it in the window; only `MouseDelta` moves then.
  bool mouseCaptured = false;

  std::string Clipboard() const { return readSystemClipboard ? readSystemClipboard() : _clipboard; }
  void SetClipboard(std::string text);

  // For the window, tests and scripts. A key that is fed down again repeats.
  void FeedKey(Key key, bool down);
  void FeedText(std::string text);
  void FeedMouseMove(Vector2 position);
  void FeedCapturedMouseMove(Vector2 delta);
  void FeedWheel(Vector2 notches);
  void FeedTouch(int fingerId, TouchPhase phase, Vector2 position, float pressure = 1);
  // Lets go of all keys and cancels all touches, as when the window loses the focus.
  void FeedReleaseAll();
  std::function<std::string()> readSystemClipboard;
  std::function<void(const std::string&)> writeSystemClipboard;

 private:
  using Keys = std::bitset<static_cast<int>(Key::MouseMiddle) + 1>;

  void BeginFrame();
  // These answer false for what has to wait for the next frame.
  bool ApplyKey(Key key, bool down);
  bool ApplyMouseMove(Vector2 position);
  bool ApplyTouch(const Touch& touch);

  void FollowFinger(int finger, bool down);
  // Asked in each frame in which a press has to wait for its finger. A slow machine would run ever
  // later behind fast taps, so a tap that is over by now is soon given up: those before it stand
  // for it.
  bool GivesUp(int finger, int& frames) const;

  std::deque<std::function<bool()>> _fed;
  std::set<int> _fingersDown;  // By what was fed, which is ahead of what a frame shows.
  Keys _down, _held, _up;
  Vector2 _mouse{0}, _mouseDelta{0}, _wheel{0};
  std::vector<Touch> _touches;
  std::vector<Keystroke> _keystrokes;
  std::string _clipboard;
};

}  // namespace engine
