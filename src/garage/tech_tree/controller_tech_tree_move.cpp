/*
 * Locks each drag to one axis. The first drag event after a release picks the axis from the
 * direction since the press, and the release frees both axes for the next drag.
 */
#include "garage/tech_tree/controller_tech_tree_move.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(ControllerTechTreeMove);

float ControllerTechTreeMove::AngleOf(Vector2 drag) {
  // x comes before y, so that 0 is straight up: (1, 0) gives 90 and (0, -1) gives 180.
  return glm::degrees(std::atan2(drag.x, drag.y));
}

bool ControllerTechTreeMove::IsSideways(float angle) {
  // The range is not symmetric: (10, 10) is at 45 and scrolls vertically, while (10, -10) is at
  // 135 and scrolls sideways.
  return std::abs(angle) >= 60 && std::abs(angle) <= 150;
}

void ControllerTechTreeMove::Allow(bool sideways, bool upwards) {
  horizontal = sideways;
  vertical = upwards;
}

void ControllerTechTreeMove::OnBeginDrag(const PointerEvent& event) {
  _pressedAt = event.pressPosition;
  ScrollView::OnBeginDrag(event);
}

void ControllerTechTreeMove::OnDrag(const PointerEvent& event) {
  ScrollView::OnDrag(event);
  if (!std::exchange(_isArmed, false)) return;
  const bool sideways = IsSideways(AngleOf(event.position - _pressedAt));
  Allow(sideways, !sideways);
}

void ControllerTechTreeMove::OnEndDrag(const PointerEvent& event) {
  ScrollView::OnEndDrag(event);
  Allow(true, true);
  _isArmed = true;
}
