#pragma once

#include <string>
#include <vector>

#include "engine/math/vectors.h"

namespace ui {

// A control that a finger can reach.
struct Reachable {
  std::string path;
  Vector2 pixel;  // A tap there hits it.
  bool takesText = false;
};

// Those of the current world's screen, in the order of drawing.
std::vector<Reachable> ReachableControls();

}  // namespace ui
