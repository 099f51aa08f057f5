/*
 * Sets the object's rectangle to its measured minimum or preferred size, one axis at a time,
 * during the layout pass. `LinearLayout` also calls `FittedSize` ahead of time, because a parent's
 * group runs before the fitters of its children.
 */
#include "engine/canvas/layout/content_size_fitter.h"

#include "engine/canvas/layout/layout_group.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(ContentSizeFitter);

std::optional<float> ContentSizeFitter::FittedSize(Axis::Index axis) const {
  const Fit fit = axis == Axis::Horizontal ? _horizontalFit : _verticalFit;
  if (fit == Fit::Unconstrained) return std::nullopt;
  const LayoutSize size = Measure(Rectangle(), axis);
  return fit == Fit::MinSize ? size.min : size.preferred;
}

void ContentSizeFitter::FitSelf(Axis::Index axis) {
  const SceneObject* parent = Object().Parent();
  const LayoutGroup* group = parent ? EnabledComponent<LayoutGroup>(*parent) : nullptr;
  // Otherwise group and fitter would both write this size and undo each other. A child that
  // ignores layout is no member, so it still fits itself.
  if (group && group->SizesChildren(axis) && LayoutGroup::IsMember(Object())) return;
  if (const std::optional<float> size = FittedSize(axis)) Rectangle().SetSize(axis, *size);
}

}  // namespace engine
