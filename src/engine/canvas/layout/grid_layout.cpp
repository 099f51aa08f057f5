/*
 * Lays out equal cells from one shape, the number of columns and rows, which `Shape` derives from
 * the member count and the constraint. Measuring and arranging share that shape and `Extent`, so
 * the size asked for matches the block that is placed. A flexible grid derives its rows from its
 * current width, so the horizontal pass must come before the vertical one.
 */
#include "engine/canvas/layout/grid_layout.h"

#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(GridLayout);

void GridLayout::SetConstraint(Constraint constraint, int count) {
  Change(_constraint, constraint);
  Change(_constraintCount, std::max(count, 1));
}

glm::ivec2 GridLayout::Shape(int cells) const {
  constexpr float kTolerance = 0.001f;
  // n cells need only n - 1 gaps, so one spacing is added to the room. With room 320, cells of 100
  // and spacing 10, 330 / 110 gives 3 columns; the tolerance keeps a rounding error from making
  // that 2.
  const int fixed = _constraint == Constraint::Flexible
                        ? FloorToInt((Room(Axis::Horizontal) + _spacing.x + kTolerance) /
                                     (_cellSize.x + _spacing.x))
                        : _constraintCount;
  // Fewer cells than the fixed count shrink the shape, so that alignment sees the block as it is.
  // The lower bound of 1 keeps the division below valid for an empty grid.
  const int count = Clamp(fixed, 1, std::max(cells, 1));
  const int lines = (cells + count - 1) / count;
  return _constraint == Constraint::FixedRowCount ? glm::ivec2(lines, count)
                                                  : glm::ivec2(count, lines);
}

float GridLayout::Extent(Axis::Index axis, int cells) const {
  return cells > 0 ? cells * (_cellSize + _spacing)[axis] - _spacing[axis] : 0;
}

LayoutSize GridLayout::MeasureChildren(Axis::Index axis) const {
  const int cells = MemberCount();
  auto sizeFor = [&](int count) { return Extent(axis, count) + GetPadding().Total()[axis]; };
  // The column count follows from the width, so it can't be used to ask for one. One column is the
  // minimum and a near square is preferred: 7 cells ask for 3 columns.
  if (_constraint == Constraint::Flexible && axis == Axis::Horizontal) {
    return {sizeFor(1), sizeFor(CeilToInt(std::sqrt(cells)))};
  }
  const bool fixed = _constraint == (axis == Axis::Horizontal ? Constraint::FixedColumnCount
                                                              : Constraint::FixedRowCount);
  // The fixed axis asks for its full count even when there are fewer cells.
  const float size = sizeFor(fixed ? _constraintCount : Shape(cells)[axis]);
  return {size, size};
}

void GridLayout::ArrangeChildren(Axis::Index axis) {
  const glm::ivec2 shape = Shape(MemberCount());
  const float start = AlignedInset(axis, Extent(axis, shape[axis]));
  int i = 0;
  for (RectTransform* member : Members()) {
    // With 2 fixed rows, member 3 lands in column 1, row 1.
    const glm::ivec2 cell = _constraint == Constraint::FixedRowCount
                                ? glm::ivec2(i / shape.y, i % shape.y)
                                : glm::ivec2(i % shape.x, i / shape.x);
    member->SetSpan(axis, start + cell[axis] * (_cellSize + _spacing)[axis], _cellSize[axis]);
    ++i;
  }
}

}  // namespace engine
