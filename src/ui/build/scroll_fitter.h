#pragma once

#include "engine/canvas/layout/layout_group.h"
#include "ui/fwd.h"

namespace ui {

// On a scroll view: asks for the room that the content needs, and does with less. The content fills
// the view, and grows past it in the directions that scroll.
class ScrollFitter final : public LayoutGroup {
 public:
  LayoutSize MeasureChildren(Axis::Index axis) const override;
  void ArrangeChildren(Axis::Index axis) override;
  bool SizesChildren(Axis::Index) const override { return false; }
};

}  // namespace ui
