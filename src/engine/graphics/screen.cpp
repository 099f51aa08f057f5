/*
 * Stores a new size or safe area before raising Changed, and stays silent when the value is the
 * same.
 */
#include "engine/graphics/screen.h"

namespace engine {

void Screen::SetSize(int width, int height) {
  if (width == _width && height == _height) return;
  _width = width;
  _height = height;
  _safeArea = Rect::FromCorners({0, 0}, Size());
  Changed.Raise();
}

void Screen::SetSafeArea(Rect area) {
  if (std::exchange(_safeArea, area) != area) Changed.Raise();
}

}  // namespace engine
