/*
 * Drives the fades by elapsed real time: StartFade resets the clock and replaces the running
 * routine, and Fade blends the colour each frame until the time is up.
 */
#include "core/app/screen_overlay.h"

#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

namespace Framework {
namespace {

struct Latest {
  Ref<ScreenOverlay> overlay;
};

}  // namespace

REGISTER_COMPONENT(ScreenOverlay);

ScreenOverlay* ScreenOverlay::Current() { return Service<Latest>().overlay.Get(); }

void ScreenOverlay::OnCreated() {
  Service<Latest>().overlay = this;
  _image = GetComponent<Image>();
  SetColor(_color);
}

void ScreenOverlay::SetColor(engine::Color color) {
  _color = color;
  if (_image) _image->SetColor(color);
}

RoutineHandle ScreenOverlay::StartFade(bool opening) {
  _isOver = opening;
  // Makes IsFading true at once, before the new routine has taken a step.
  _currentTime = 0;
  if (_image) _image->SetEnabled(true);
  StopAll();
  const auto black = engine::Color::Black(), clear = engine::Color::Clear();
  return Start(opening ? Fade(black, clear) : Fade(clear, black));
}

Routine ScreenOverlay::Fade(engine::Color from, engine::Color to) {
  while (IsFading()) {
    // A fade time of 0 gives the final colour on the first pass, without a division by zero.
    SetColor(Lerp(from, to, _fadeTime > 0 ? _currentTime / _fadeTime : 1));
    _currentTime += Time::UnscaledDeltaTime();
    co_await NextFrame{};
  }
  // A black image must stay enabled to cover the screen.
  if (_image) _image->SetEnabled(!_isOver);
}

}  // namespace Framework
