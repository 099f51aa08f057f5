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

std::vector<RectTransform*> LayoutGroup::Members() const {
  std::vector<RectTransform*> members;
  const int count = Object().ChildCount();
  for (int i = 0; i < count; ++i) {
    const SceneObject& child = Object().Child(i);
    auto* rectangle = IsMember(child) ? child.GetComponent<RectTransform>() : nullptr;
    if (!rectangle) continue;
    members.reserve(count);  // Only now: many groups have no member that is switched on.
    members.push_back(rectangle);
  }
  return members;
}

float LayoutGroup::Room(Axis::Index axis) const {
  return (Rectangle().Size() - _padding.Total())[axis];
}

float LayoutGroup::AlignedInset(Axis::Index axis, float size) const {
  const Vector2 point = PointOf(_childAlignment);
  const float spare = Room(axis) - size;
  return axis == Axis::Horizontal ? _padding.left + spare * point.x
                                  : _padding.top + spare * (1 - point.y);
}

}  // namespace engine
