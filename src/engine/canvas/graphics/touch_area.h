#pragma once

#include "engine/canvas/graphics/graphic.h"

namespace engine {

// Shows nothing, and catches the touches in its rectangle.
class TouchArea final : public Graphic {
 protected:
  void BuildMesh(const Rect& area, CanvasMesh& mesh) override {}
};

}  // namespace engine
