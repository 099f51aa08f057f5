#pragma once

#include "engine/canvas/layout/layout_group.h"
#include "ui/fwd.h"

namespace ui {

// Put this on a scroll view. It asks for as much room as the content needs, but also works with
// less. The content fills the view, and is larger than the view in the directions that scroll.
class ScrollFitter final : public LayoutGroup {
 public:
  LayoutSize MeasureChildren(Axis::Index axis) const override;
  void ArrangeChildren(Axis::Index axis) override;
  bool SizesChildren(Axis::Index) const override { return false; }
};

}  // namespace ui
