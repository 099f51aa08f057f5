/*
 * Breaks children into rows at the available width and measures itself by the same rows. Rows() is
 * worked out anew for each use and yields widths and left offsets. The vertical pass then stacks
 * the rows, each as high as its tallest member.
 */
#include "ui/build/layout/flow_layout.h"

#include "engine/world/component_class.h"

namespace ui {

REGISTER_COMPONENT(FlowLayout);

namespace {

// A child that asks for no size keeps its present one.
float Wanted(RectTransform& child, Axis::Index axis) {
  const float preferred = Measure(child, axis).preferred;
  const bool silent = !child.GetComponent<LayoutGroup>() && preferred == 0;
  return silent ? child.Size()[axis] : preferred;
}

}  // namespace

struct FlowLayout::Row {
  struct Member {
    RectTransform* rectangle;
    float left, width;
  };

  float Height() const {
    float height = 0;
    for (const Member& member : members)
      height = std::max(height, Wanted(*member.rectangle, Axis::Vertical));
    return height;
  }

  std::vector<Member> members;
  float width = 0;
};

std::vector<FlowLayout::Row> FlowLayout::Rows() const {
  constexpr float kRounding = 0.01f;
  const float room = std::max(Room(Axis::Horizontal), 0.f);
  std::vector<Row> rows;
  for (RectTransform* member : Members()) {
    // Cut to the room, so that a child wider than the group doesn't stick out of its row.
    const float width = std::min(Wanted(*member, Axis::Horizontal), room);
    // With room 100 and spacing 10, widths 40 and 50 fill a row exactly, and a following 30 starts
    // the next. The tolerance keeps a rounding error from breaking a full row.
    if (rows.empty() || rows.back().width + _spacing + width > room + kRounding)
      rows.emplace_back();
    Row& row = rows.back();
    const float left = row.members.empty() ? 0 : row.width + _spacing;
    row.members.push_back({member, left, width});
    row.width = left + width;
  }
  return rows;
}

LayoutSize FlowLayout::MeasureChildren(Axis::Index axis) const {
  // Takes back the one spacing too many: widths 40 and 50 with spacing 10 make -10 + 50 + 60 =
  // 100. Without children, the clamp below turns the negative total into 0.
  float total = -_spacing;
  if (axis == Axis::Horizontal) {
    for (RectTransform* member : Members()) total += Wanted(*member, axis) + _spacing;
  } else {
    for (const Row& row : Rows()) total += row.Height() + _spacing;
  }
  total = std::max(total, 0.f) + GetPadding().Total()[axis];
  // The width may shrink, since rows can break, but the height may not.
  return {.min = axis == Axis::Vertical ? total : 0, .preferred = total};
}

void FlowLayout::ArrangeChildren(Axis::Index axis) {
  if (axis == Axis::Horizontal) {
    for (const Row& row : Rows()) {
      for (const Row::Member& member : row.members)
        member.rectangle->SetSpan(axis, AlignedInset(axis, row.width) + member.left, member.width);
    }
    return;
  }
  // The measured height includes the padding, which is not part of the content to align.
  float top = AlignedInset(axis, MeasureChildren(axis).preferred - GetPadding().Total().y);
  for (const Row& row : Rows()) {
    const float rowHeight = row.Height();
    for (const Row::Member& member : row.members) {
      const float height = Wanted(*member.rectangle, axis);
      // A lower child is centred: 20 high in a row of 40, it starts 10 below the row's top.
      member.rectangle->SetSpan(axis, top + (rowHeight - height) / 2, height);
    }
    top += rowHeight + _spacing;
  }
}

}  // namespace ui
