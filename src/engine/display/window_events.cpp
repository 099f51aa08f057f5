/*
 * Turns SDL events into calls on a world and its Input service. Deliver sorts an event by type:
 * keys, text, mouse and touch go to Input, while focus, pausing, low memory and quitting go to the
 * world. Mouse and finger positions pass through one conversion, so both arrive in the same pixel
 * space with y pointing up. Events that no case names are ignored.
 */
#include "engine/display/window_events.h"

#include <SDL.h>

#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/world/world.h"

namespace engine {
namespace {

Key KeyOf(SDL_Scancode code) {
  // Letters, digits, Enter, Escape, Backspace, Tab and Space stand in the same order on both sides.
  static_assert(SDL_SCANCODE_SPACE - SDL_SCANCODE_A ==
                std::to_underlying(Key::Space) - std::to_underlying(Key::A));
  // One offset serves the whole range: SDL_SCANCODE_B is one past A and gives the Key one past
  // Key::A. The assertion compares only the distance between the ends, so two keys swapped inside
  // Key would still compile.
  if (code >= SDL_SCANCODE_A && code <= SDL_SCANCODE_SPACE)
    return static_cast<Key>(std::to_underlying(Key::A) + (code - SDL_SCANCODE_A));
  static constexpr std::pair<SDL_Scancode, Key> kOthers[] = {
      {SDL_SCANCODE_AC_BACK, kBackKey},       {SDL_SCANCODE_KP_ENTER, Key::Enter},
      {SDL_SCANCODE_DELETE, Key::Delete},     {SDL_SCANCODE_HOME, Key::Home},
      {SDL_SCANCODE_END, Key::End},           {SDL_SCANCODE_PAGEUP, Key::PageUp},
      {SDL_SCANCODE_PAGEDOWN, Key::PageDown}, {SDL_SCANCODE_LEFT, Key::Left},
      {SDL_SCANCODE_RIGHT, Key::Right},       {SDL_SCANCODE_UP, Key::Up},
      {SDL_SCANCODE_DOWN, Key::Down},         {SDL_SCANCODE_LSHIFT, Key::Shift},
      {SDL_SCANCODE_RSHIFT, Key::Shift},      {SDL_SCANCODE_LCTRL, Key::Control},
      {SDL_SCANCODE_RCTRL, Key::Control},     {SDL_SCANCODE_LALT, Key::Alt},
      {SDL_SCANCODE_RALT, Key::Alt}};
  for (const auto& [other, key] : kOthers) {
    if (other == code) return key;
  }
  return Key::None;
}

Key KeyOfButton(int button) {
  if (button == SDL_BUTTON_LEFT) return Key::MouseLeft;
  if (button == SDL_BUTTON_RIGHT) return Key::MouseRight;
  return button == SDL_BUTTON_MIDDLE ? Key::MouseMiddle : Key::None;
}

void DeliverWindowEvent(int event, World& world) {
  switch (event) {
    case SDL_WINDOWEVENT_FOCUS_LOST:
      // Once the focus is gone, key releases may go to another window, so held keys are let go
      // here or they could stay down.
      world.Service<Input>().FeedReleaseAll();
      return world.SetFocused(false);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      world.SetPaused(false);
      return world.SetFocused(true);
    case SDL_WINDOWEVENT_MINIMIZED:
      return world.SetPaused(true);
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
      return world.SetPaused(false);
  }
}

}  // namespace

void Deliver(const SDL_Event& event, Vector2 windowSize, World& world) {
  auto& input = world.Service<Input>();
  const Vector2 pixels = world.Service<Screen>().Size();
  // A share runs from 0 to 1 with y going down; the result has y going up. On 1920 by 1080 pixels,
  // (0.25, 0.25) gives (480, 810).
  const auto toScreen = [&](Vector2 share) { return Vector2(share.x, 1 - share.y) * pixels; };
  const auto feedFinger = [&](TouchPhase phase) {
    const SDL_TouchFingerEvent& finger = event.tfinger;
    // The mask keeps the low 31 bits of SDL's 64-bit id, so the number is never negative and is
    // the same in each phase of a touch.
    input.FeedTouch(finger.fingerId & INT32_MAX, phase, toScreen({finger.x, finger.y}),
                    finger.pressure);
  };

  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return input.FeedKey(KeyOf(event.key.keysym.scancode), event.type == SDL_KEYDOWN);
    case SDL_TEXTINPUT:
      return input.FeedText(event.text.text);
    case SDL_MOUSEMOTION:
      // Captured movement is relative and is not scaled to pixels; only y is turned round, since
      // SDL counts it downwards.
      if (input.mouseCaptured)
        return input.FeedCapturedMouseMove(Vector2(event.motion.xrel, -event.motion.yrel));
      return input.FeedMouseMove(toScreen(Vector2(event.motion.x, event.motion.y) / windowSize));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return input.FeedKey(KeyOfButton(event.button.button), event.type == SDL_MOUSEBUTTONDOWN);
    case SDL_MOUSEWHEEL:
      return input.FeedWheel({event.wheel.preciseX, event.wheel.preciseY});
    case SDL_FINGERDOWN:
      return feedFinger(TouchPhase::Began);
    case SDL_FINGERMOTION:
      return feedFinger(TouchPhase::Moved);
    case SDL_FINGERUP:
      return feedFinger(TouchPhase::Ended);
    case SDL_WINDOWEVENT:
      return DeliverWindowEvent(event.window.event, world);
    case SDL_APP_WILLENTERBACKGROUND:
    case SDL_APP_DIDENTERFOREGROUND:
      return world.SetPaused(event.type == SDL_APP_WILLENTERBACKGROUND);
    case SDL_APP_LOWMEMORY:
      return world.NotifyLowMemory();
    case SDL_QUIT:
      return world.Quit();
  }
}

}  // namespace engine
