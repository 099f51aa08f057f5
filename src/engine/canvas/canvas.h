// A canvas draws the graphics below it flat over all cameras: parents before children, earlier
// siblings before later ones, lower sorting orders before higher ones. In each frame
//   1. the event system hands out the touches                        events/event_system.h
//   2. after all hooks, what has changed is laid out                 layout/layout.h
//   3. what has changed is turned into triangles for the draw list   canvas_system.h
// and a tree in which nothing has changed is not looked at.
#pragma once

#include "engine/canvas/canvas_element.h"

namespace engine {

// The topmost canvas of a tree covers the screen. One inside another keeps its own rectangle, and
// serves to give its part another sorting order. A disabled canvas hides all below it.
class Canvas final : public CanvasElement {
 public:
  // Scaled so that at least this much fits: a wider screen shows more at the sides.
  Vector2 referenceSize{1280, 720};

  int SortingOrder() const { return _sortingOrder; }
  // On an inner canvas this also switches `OverrideSorting` on.
  void SetSortingOrder(int order);
  // An inner canvas without it sorts like its surroundings. With it, it also leaves their masks.
  bool OverrideSorting() const { return _overrideSorting; }
  void SetOverrideSorting(bool own) { Change(_overrideSorting, own); }

  bool IsRoot() const { return &Root() == this; }
  const Canvas& Root() const;
  // Pixels for one unit.
  float ScaleFactor() const;

  // Lays out all canvases now instead of at the end of the frame.
  static void ForceUpdate();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void Influence(Surroundings& surroundings) const override;

 private:
  friend class CanvasSystem;
  void FitScreen();

  int _sortingOrder = 0;
  bool _overrideSorting = false;
  FIELDS(referenceSize, _sortingOrder, _overrideSorting)
};

}  // namespace engine
