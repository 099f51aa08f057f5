#pragma once

#include "engine/math/rect.h"
#include "engine/world/event.h"

namespace engine {

// What is drawn on, in pixels from the lower left; a service. A display keeps it up to date.
class Screen {
 public:
  enum class Orientation { Landscape, Portrait };

  float dpi = 96;
  // Frames a second; the main loop keeps to it.
  int targetFrameRate = 60;
  // The size or the safe area.
  Event<> Changed;

  int Width() const { return _width; }
  int Height() const { return _height; }
  Vector2 Size() const { return Vector2(_width, _height); }
  Orientation GetOrientation() const {
    return _width >= _height ? Orientation::Landscape : Orientation::Portrait;
  }
  // The part that no notch or rounded corner hides.
  Rect SafeArea() const { return _safeArea; }

  // Makes all of it safe.
  void SetSize(int width, int height);
  void SetSafeArea(Rect area);

 private:
  int _width = 1280, _height = 720;
  Rect _safeArea{0, 0, 1280, 720};
};

}  // namespace engine
