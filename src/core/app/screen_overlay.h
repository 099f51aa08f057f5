#pragma once

#include "core/fwd.h"
#include "engine/math/color.h"
#include "engine/world/component.h"

namespace engine {
class Image;
}

namespace Framework {

// Fades the screen to black and back, in real time, through the image on its object if there is
// one.
class ScreenOverlay final : public Component {
 public:
  // The one that was created last in this world, or null.
  static ScreenOverlay* Current();

  engine::Color Color() const { return _color; }
  void SetColor(engine::Color color);

  void SetFadeTime(float seconds) { _fadeTime = seconds; }

  // Each stops the fade that is running.
  RoutineHandle FadeToBlack() { return StartFade(false); }
  RoutineHandle FadeFromBlack() { return StartFade(true); }

  // Also true before the first fade.
  bool IsFading() const { return _currentTime <= _fadeTime; }
  bool IsScreenOpen() const { return _isOver && !IsFading(); }
  // The screen is open, or opening.
  bool IsScreenHit() const { return _isOver; }

 private:
  void OnCreated() override;
  RoutineHandle StartFade(bool opening);
  Routine Fade(engine::Color from, engine::Color to);

  Ref<Image> _image;
  engine::Color _color = engine::Color::Black();
  float _fadeTime = 1, _currentTime = 0;
  bool _isOver = false;
  FIELDS(_fadeTime)
};

}  // namespace Framework
