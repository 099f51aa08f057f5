/*
 * Works out what an object hands down by applying its placement, then its canvas components in
 * order, to a copy of its parent's values.
 */
#include "engine/canvas/canvas_element.h"

namespace engine {

Surroundings Surroundings::Enter(const SceneObject& object) const {
  Surroundings inner = *this;
  inner.toScreen *= Placement(object.LocalPosition(), object.LocalRotation(), object.LocalScale());
  for (const auto& component : object.Components()) {
    if (auto* element = CastTo<const CanvasElement>(*component)) element->Influence(inner);
  }
  return inner;
}

RectTransform& CanvasElement::Rectangle() const {
  // Looked up once, by whichever caller comes first.
  if (!_rectangle) _rectangle = &RectOf(Object());
  return *_rectangle;
}

void CanvasElement::OnAssembled() {
  Rectangle();
  Invalidate();
}

}  // namespace engine
