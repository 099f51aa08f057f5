#pragma once

#include "engine/canvas/layout/layout_group.h"
#include "ui/fwd.h"

namespace ui {

// Sets its children side by side, each as large as it asks to be, and breaks the row where the next
// one does not fit.
class FlowLayout final : public LayoutGroup {
 public:
  float Spacing() const { return _spacing; }
  void SetSpacing(float spacing) { Change(_spacing, spacing); }

  LayoutSize MeasureChildren(Axis::Index axis) const override;
  void ArrangeChildren(Axis::Index axis) override;
  bool SizesChildren(Axis::Index) const override { return true; }

 private:
  struct Row;
  std::vector<Row> Rows() const;

  float _spacing = 0;
  FIELDS_AND(LayoutGroup, _spacing)
};

}  // namespace ui
