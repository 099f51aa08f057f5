#pragma once

#include "engine/canvas/scrolling/scroll_view.h"

// The scroll view of a tech tree. Each drag moves it along one axis only: the one on which the
// drag has started.
class ControllerTechTreeMove final : public ScrollView {
 public:
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;

  // Degrees clockwise from straight up, and whether such a drag scrolls sideways.
  static float AngleOf(Vector2 drag);
  static bool IsSideways(float angle);

 private:
  void Allow(bool sideways, bool upwards);

  Vector2 _pressedAt{0};
  bool _isArmed = true;  // The next drag event chooses the axis.
};
