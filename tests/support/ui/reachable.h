#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/controls/control.h"
#include "engine/math/rect.h"

namespace ui {

// A control that accepts input. Something may cover it.
struct SeenControl {
  std::string path;
  const Control* control;
  Rect visible;
  bool takesText = false;

  // Where a tap hits it.
  std::optional<Vector2> FindPixel() const;
};

// A control that a finger can reach.
struct Reachable {
  std::string path;
  Vector2 pixel;  // A tap there hits it.
  bool takesText = false;
};

// The controls on the current world's screen, in the order of drawing.
std::vector<SeenControl> SeenControls();
std::vector<Reachable> ReachableControls();

}  // namespace ui
