#pragma once

#include <optional>

#include "core/fwd.h"
#include "engine/canvas/canvas_element.h"
#include "engine/input/input.h"

// A floating stick: it comes to the finger that lands in its rectangle, and goes back when that
// lets go. Put it on an object of the HUD that covers the stick's corner and catches no touches; it
// makes its own pictures, and the `InputController` finds it. The mouse takes it only by its ring,
// which then stays in its place, so that the rest of the corner is still there for aiming.
class VirtualJoystick final : public CanvasElement {
 public:
  // The length is at most 1. There is no dead zone.
  Vector2 InputValue() const { return _inputValue; }
  bool IsDragging() const { return _trackingFinger.has_value(); }

  // Whether a touch that begins like this one is meant for the stick.
  bool Takes(const Touch& touch) const;

  void Show();
  void Rest();
  void StopTracking();
  // Positions are in screen pixels.
  void SetStartPos(Vector2 position);
  void UpdateThumbPos(Vector2 position);

  Vector2 JoystickBgSize() const;
  float JoystickRadiusCM() const;
  // Keeps `child` centred on the thumb, and `moveAnim` on the background.
  void AddJoystickThumbChild(SceneObject& child, SceneObject& moveAnim);

 private:
  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override { StopTracking(); }

  Image& Picture(SceneObject& parent, const std::string& name, float size) const;
  // How many pixels the thumb moves for a full deflection.
  float Radius() const;

  Ref<Image> _joystickBg, _joystickThumb;
  std::optional<int> _trackingFinger;
  Vector2 _startPosition{0}, _inputValue{0};

  // The stick's resting place, from the rectangle's lower left corner.
  Vector2 _origin{170, 160};
  float _reach = 80, _restingAlpha = 0.6f, _maxJoystickRadiusCm = 1.15f;
  FIELDS(_origin, _reach, _restingAlpha, _maxJoystickRadiusCm)
};
