#pragma once

#include <span>
#include <vector>

#include "core/fwd.h"
#include "engine/canvas/fwd.h"
#include "engine/input/input.h"
#include "engine/world/component.h"

class VirtualJoystick;

// One touch that is being followed. A drag with the left mouse button counts as a touch.
struct Finger {
  int TrackId = 0;
  Vector2 StartPosition{0}, LastPosition{0};
  // How far the finger has moved in this frame: inches, times the drag factor.
  Vector2 InputDelta{0};
  RealTime StartTime;
  std::optional<RealTime> StartedMovingTime;
  float Pressure = 0;
  TouchPhase Phase = TouchPhase::Began;
  float DeltaTime = 0;
};

// The whole screen as a surface to drag on and to tap, wherever no canvas catches the touch.
class TouchDrag final : public Component {
 public:
  // A drag may begin on an object with this tag, or below it, as on the fire button.
  static constexpr std::string_view kDontIgnoreDrag = "DontIgnoreDrag";

  static bool UIClick(Vector2 position, bool checkTag = false);
  static bool InsideCorners(const RectTransform& rect, Vector2 position);

  bool IsDragging() const { return !_fingers.empty(); }
  // In the order in which they began.
  std::span<const Finger> Fingers() const { return _fingers; }

  // While `rect` is active, no finger can start a drag inside it. The mouse can.
  void Ignore(RectTransform& rect);
  // The mouse starts no drag at a place where it would take hold of this stick.
  void LeaveMouseTo(VirtualJoystick& stick);
  void SetMultiTouch(bool on) { _multiTouch = on; }
  void SetDragFactor(float factor) { _dragFactor = factor; }
  float MinimumPressureToFire() const { return _minimumPressureToFire; }
  void SetMinimumPressureToFire(float pressure) { _minimumPressureToFire = pressure; }

  Event<Vector2> TapHappened;
  Event<> PressureHappened;

 private:
  void OnFrame() override;
  void OnDisabled() override { _fingers.clear(); }

  void Begin(const Touch& touch);
  void Follow(Finger& finger, const Touch& touch) const;
  bool InsideRects(Vector2 position) const;
  void CheckPressure(Finger finger) const;
  void CheckTap(Finger finger) const;

  std::vector<Finger> _fingers;
  Ref<VirtualJoystick> _stick;

  float _dragFactor = 0.4f;
  std::vector<Ref<RectTransform>> _ignoreRects;
  bool _multiTouch = false;
  float _tapTolerance = 3, _minimumPressureToFire = 5;
  FIELDS(_dragFactor, _ignoreRects, _multiTouch, _tapTolerance, _minimumPressureToFire)
};

// The screen's density; 160 if the device doesn't report it.
float PixelsPerInch();
