/*
 * Places members one after another along its direction and aligns each by itself across it. Both
 * measuring and arranging go through `Request`, so the totals and the single lengths come from the
 * same numbers. Along the direction, the totals decide how far members grow from minimum to
 * preferred and how the spare room is shared.
 */
#include "engine/canvas/layout/linear_layout.h"

#include "engine/canvas/layout/content_size_fitter.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(LinearLayout);
REGISTER_COMPONENT(HorizontalLayout);
REGISTER_COMPONENT(VerticalLayout);

bool LinearLayout::SizesChildren(Axis::Index axis) const {
  return SizingAlong(axis) != Sizing::Keep;
}

LayoutSize LinearLayout::Request(RectTransform& child, Axis::Index axis) const {
  if (SizesChildren(axis)) {
    LayoutSize size = Measure(child, axis);
    // A larger weight from the child is kept; only weights below 1 are raised.
    if (SizingAlong(axis) == Sizing::Expand) size.flexible = std::max(size.flexible, 1.f);
    return size;
  }
  // A child's fitter runs only after its parent's group.
  const auto* fitter = EnabledComponent<ContentSizeFitter>(child.Object());
  // With `Keep`, the size that the fitter is going to set counts already. Without a fitter, or on
  // an axis it leaves alone, the current size does.
  const float size =
      (fitter ? fitter->FittedSize(axis) : std::nullopt).value_or(child.Size()[axis]);
  // Equal minimum and preferred sizes keep the child from shrinking when room is short.
  return {size, size};
}

LayoutSize LinearLayout::MeasureChildren(Axis::Index axis) const {
  const bool along = axis == _direction;
  auto join = [along](float a, float b) { return along ? a + b : std::max(a, b); };
  LayoutSize total;
  int count = 0;
  for (RectTransform* member : Members()) {
    ++count;
    const LayoutSize size = Request(*member, axis);
    // Along the direction the requests add up; across it the largest one decides.
    total = {join(total.min, size.min), join(total.preferred, size.preferred),
             join(total.flexible, size.flexible)};
  }
  // Three members with spacing 10 have 20 of gaps, and an empty group has none.
  const float gaps = along && count > 0 ? _spacing * (count - 1) : 0;
  const float fixed = GetPadding().Total()[axis] + gaps;
  return {total.min + fixed, total.preferred + fixed, total.flexible};
}

void LinearLayout::ArrangeChildren(Axis::Index axis) {
  if (axis == _direction)
    ArrangeAlong();
  else
    ArrangeAcross(axis);
}

// Short of room, all shrink alike towards their minimum; spare room goes to the flexible ones.
void LinearLayout::ArrangeAlong() {
  const LayoutSize total = MeasureChildren(_direction);
  const float size = Rectangle().Size()[_direction];
  // The same fraction holds for all members. With totals of 100 and 200 and a size of 150 it is
  // 0.5, so a child asking for 20 to 60 gets 40.
  const float growth = InverseLerp(total.min, total.preferred, size);
  // Without a flexible member the spare room stays empty and is left to the alignment. The test
  // also keeps the division below from meeting a zero total.
  const float spare = total.flexible > 0 ? std::max(size - total.preferred, 0.f) : 0;
  const float used = Lerp(total.min, total.preferred, growth) + spare;

  // What is too long runs over at the far end, where it can be scrolled to.
  float inset = AlignedInset(_direction, std::min(used, size) - GetPadding().Total()[_direction]);
  for (RectTransform* member : Members(_reversed)) {
    const LayoutSize request = Request(*member, _direction);
    float length = Lerp(request.min, request.preferred, growth);
    if (spare > 0) length += spare * request.flexible / total.flexible;
    member->SetSpan(_direction, inset, length);
    inset += length + _spacing;
  }
}

void LinearLayout::ArrangeAcross(Axis::Index axis) {
  const float room = Room(axis);
  for (RectTransform* member : Members()) {
    const LayoutSize request = Request(*member, axis);
    // For a child asking for 20 to 60, room 100 gives 60 and room 40 gives 40. A flexible one
    // takes the whole 100.
    const float size = Clamp(room, request.min, request.flexible > 0 ? room : request.preferred);
    member->SetSpan(axis, AlignedInset(axis, size), size);
  }
}

}  // namespace engine
