/*
 * Replaces the measured values one by one with the element's own: a preferred width of 120 and a
 * minimum of -1 turn {50, 90} into {50, 120}, and 0 counts as a value.
 */
#include "engine/canvas/layout/layout_element.h"

#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(LayoutElement);

void LayoutElement::SetPreferredSize(Vector2 size) {
  SetPreferredWidth(size.x);
  SetPreferredHeight(size.y);
}

void LayoutElement::Overrule(Axis::Index axis, LayoutSize& size) const {
  auto overrule = [axis](float& value, Vector2 own) {
    if (own[axis] >= 0) value = own[axis];
  };
  overrule(size.min, {_minWidth, _minHeight});
  overrule(size.preferred, {_preferredWidth, _preferredHeight});
  overrule(size.flexible, {_flexibleWidth, _flexibleHeight});
}

}  // namespace engine
