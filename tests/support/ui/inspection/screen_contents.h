#pragma once

#include "engine/canvas/canvas_element.h"
#include "support/ui/inspection.h"

namespace ui {

// One active object of a canvas. Its rectangles are in screen pixels.
struct ShownObject {
  SceneObject* object = nullptr;
  Surroundings around;
  Rect box;
  // The part of the plane that masks and the screen leave to it. It is endless in a direction in
  // which the object can be scrolled.
  Rect maskRoom, screenRoom;
  Graphic* graphic = nullptr;  // Null unless it is enabled.
  Control* control = nullptr;  // Its own or its nearest parent's.
  bool catchesTouches = false;
  bool inMovingWindow = false;
  unsigned intended = 0;  // One bit for each intended `Flaw`.

  bool Intends(Flaw flaw) const { return intended >> static_cast<int>(flaw) & 1; }
  bool IsSeen() const { return around.tint.a > 0.05f && !box.IsEmpty(); }
  Rect Clipped(const Rect& area) const { return area.Intersection(around.clip.value_or(area)); }
};

// What the current world has on its screen, and what the checks have found there.
struct ScreenContents {
  ScreenContents();

  // Nothing is reported of what is intended, or is part of a window that opens or closes.
  void Report(const ShownObject& shown, Flaw flaw, std::string detail);
  // What the pictures before `shown` leave at this pixel. The scene counts as a middling grey.
  Color ColorBehind(const ShownObject& shown, Vector2 pixel) const;

  std::vector<ShownObject> objects;  // In the order of drawing.
  Rect area;
  float unit = 1;  // Pixels for one canvas unit.
  std::vector<Finding> findings;
};

// How much these pictures hide at this pixel of what lies behind them, from 0 to 1.
float OpacityOf(std::span<const ShownObject> layers, Vector2 pixel);

// The farthest that `inner` reaches out of `outer`.
float Excess(const Rect& inner, const Rect& outer);

}  // namespace ui
