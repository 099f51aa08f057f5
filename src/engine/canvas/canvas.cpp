/*
 * Enters enabled canvases in the CanvasSystem, fits the topmost one to the screen, and hands
 * visibility and sorting order down to what lies below.
 */
#include "engine/canvas/canvas.h"

#include "engine/canvas/canvas_system.h"
#include "engine/graphics/screen.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Canvas);

void Canvas::SetSortingOrder(int order) {
  Change(_sortingOrder, order);
  SetOverrideSorting(true);
}

const Canvas& Canvas::Root() const {
  // Starts at the parent, so that the search cannot find this canvas again.
  const SceneObject* parent = Object().Parent();
  const Canvas* outer = parent ? parent->GetComponentInParent<Canvas>() : nullptr;
  return outer ? outer->Root() : *this;
}

float Canvas::ScaleFactor() const {
  const Vector2 screen = Object().GetWorld().Service<Screen>().Size();
  // A screen of 2400 x 1080 over 1280 x 720 gives 1.875 and 1.5; the smaller one, 1.5, lets both
  // sides fit. The floor of 1 prevents a division by zero.
  const Vector2 ratio = glm::max(screen, 1.f) / glm::max(Root().referenceSize, 1.f);
  return std::min(ratio.x, ratio.y);
}

void Canvas::ForceUpdate() { Service<CanvasSystem>().LayOut(); }

void Canvas::OnEnabled() {
  Object().GetWorld().Service<CanvasSystem>().Add(*this);
  if (IsRoot()) FitScreen();
}

void Canvas::OnDisabled() { Object().GetWorld().Service<CanvasSystem>().Remove(*this); }

void Canvas::Influence(Surroundings& surroundings) const {
  // Can only hide: an enabled canvas does not bring back what an outer one has hidden.
  surroundings.visible &= Enabled();
  if (!_overrideSorting && !IsRoot()) return;
  surroundings.order = _sortingOrder;
  surroundings.clip.reset();
}

void Canvas::FitScreen() {
  const Vector2 screen = Object().GetWorld().Service<Screen>().Size();
  const float scale = ScaleFactor();
  Object().SetLocalScale(Vector3(scale));
  // The size is in units: 2400 x 1080 at 1.5 is 1600 x 720.
  Rectangle().Place(Alignment::MiddleCenter, screen / 2.f, screen / scale);
}

}  // namespace engine
