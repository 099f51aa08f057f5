/*
 * Finds the children that a group places and works out where a block of a given size starts inside
 * the padding. Subclasses walk `Members` both to measure and to arrange, so the two agree on who
 * takes part.
 */
#include "engine/canvas/layout/layout_group.h"

#include "engine/canvas/layout/layout_element.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(LayoutGroup);

bool LayoutGroup::IsMember(const SceneObject& object) {
  if (!object.ActiveSelf()) return false;
  const auto* element = EnabledComponent<LayoutElement>(object);
  return !element || !element->IgnoreLayout();
}

LayoutGroup::MemberRange::MemberRange(const SceneObject& parent, bool reversed)
    : _parent(parent), _reversed(reversed) {
  // Moves on to the first member, or to the end if there is none.
  ++*this;
}

void LayoutGroup::MemberRange::operator++() {
  const int count = _parent.ChildCount();
  // The increment also runs after a hit, so `_visited` already points past the member found. A
  // child without a rectangle leaves `_member` null and is skipped.
  for (_member = nullptr; !_member && _visited < count; ++_visited) {
    const SceneObject& child = _parent.Child(_reversed ? count - 1 - _visited : _visited);
    if (IsMember(child)) _member = child.GetComponent<RectTransform>();
  }
}

int LayoutGroup::MemberCount() const {
  int count = 0;
  for ([[maybe_unused]] RectTransform* member : Members()) ++count;
  return count;
}

float LayoutGroup::Room(Axis::Index axis) const {
  return (Rectangle().Size() - _padding.Total())[axis];
}

float LayoutGroup::AlignedInset(Axis::Index axis, float size) const {
  const Vector2 point = PointOf(_childAlignment);
  // Room 200 and size 140 leave 60, so centred content starts 30 after the padding. If the content
  // is larger, this is negative and centred content runs over on both sides.
  const float spare = Room(axis) - size;
  return axis == Axis::Horizontal ? _padding.left + spare * point.x
                                  : _padding.top + spare * (1 - point.y);
}

}  // namespace engine
