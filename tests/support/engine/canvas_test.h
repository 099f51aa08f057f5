#pragma once

#include "engine/canvas/canvas.h"
#include "support/engine/hand.h"
#include "support/engine/photographer.h"
#include "support/engine/world_test.h"

namespace engine {

// A world with a canvas of 1280 x 720, a unit for each pixel.
class CanvasTest : public WorldTest {
 public:
  // A new child of the canvas that covers these pixels.
  template <class T = RectTransform>
  T& Put(Rect area = {100, 100, 200, 100}) {
    T& part = AddPart<T>(root, "Part");
    RectOf(part).Place(Alignment::LowerLeft, area.Min(), area.Size());
    return part;
  }

  SceneObject& root = world.Create("Canvas");
  Canvas& canvas = root.AddComponent<Canvas>();
  Hand hand{world};
  Photographer photographer{world};
};

inline void PrintTo(const Rect& rect, std::ostream* out) {
  *out << fmt::format("[{}, {}, {}, {}]", rect.x, rect.y, rect.width, rect.height);
}

}  // namespace engine
