#pragma once

#include "engine/canvas/layout/layout_group.h"

namespace engine {

// Cells of one size, from the upper left: row by row, or column by column when the rows are fixed.
class GridLayout final : public LayoutGroup {
 public:
  // `Flexible` has as many columns as fit.
  enum class Constraint { Flexible, FixedColumnCount, FixedRowCount };

  Vector2 CellSize() const { return _cellSize; }
  void SetCellSize(Vector2 size) { Change(_cellSize, size); }
  Vector2 Spacing() const { return _spacing; }
  void SetSpacing(Vector2 spacing) { Change(_spacing, spacing); }

  Constraint GetConstraint() const { return _constraint; }
  int ConstraintCount() const { return _constraintCount; }
  // A count below 1 counts as 1.
  void SetConstraint(Constraint constraint, int count = 1);
  void SetColumns(int count) { SetConstraint(Constraint::FixedColumnCount, count); }
  void SetRows(int count) { SetConstraint(Constraint::FixedRowCount, count); }

  LayoutSize MeasureChildren(Axis::Index axis) const override;
  bool SizesChildren(Axis::Index axis) const override { return true; }
  void ArrangeChildren(Axis::Index axis) override;

 private:
  // Columns and rows.
  glm::ivec2 Shape(int cells) const;
  float Extent(Axis::Index axis, int cells) const;

  Vector2 _cellSize{100}, _spacing{0};
  Constraint _constraint = Constraint::Flexible;
  int _constraintCount = 1;
  FIELDS_AND(LayoutGroup, _cellSize, _spacing, _constraint, _constraintCount)
};

}  // namespace engine
