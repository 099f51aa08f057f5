// Layout runs once a frame, after all hooks, over what has changed: first all widths from the top
// down, then all heights, since the height of a text follows from its width.
#pragma once

#include "engine/canvas/canvas_element.h"

namespace engine {

// For code that needs sizes and places at once. It also works on a hidden tree.
void RebuildNow(SceneObject& object);
inline void RebuildNow(const Component& component) { RebuildNow(component.Object()); }
template <class T>
void RebuildNow(const Ref<T>& target) {
  RebuildNow(*target);
}

// What an object asks for: its layout element's word, else its layout group's, else its graphic's.
LayoutSize Measure(RectTransform& rectangle, Axis::Index axis);

// The base of the components that set rectangles during layout.
class LayoutController : public CanvasElement {
 public:
  // On one object, those that size their own rectangle run before those that arrange its children.
  virtual void FitSelf(Axis::Index axis) {}
  virtual void ArrangeChildren(Axis::Index axis) {}
};

}  // namespace engine
