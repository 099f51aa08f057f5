// What the garage's camera controllers share. All of them are components of the main camera's
// object, and only one is enabled at a time.
#pragma once

#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/world/component.h"

class IFocusableCamera {
 public:
  virtual ~IFocusableCamera() = default;

  // How far this camera shifts the picture.
  virtual Vector3 Offset() const { return Vector3(0); }
};

struct CameraPose {
  static CameraPose Of(const SceneObject& object) { return {object.Position(), object.Rotation()}; }

  Vector3 position{0};
  Quaternion rotation;
};

struct CameraFlight {
  // Moves the camera on `eye` from its current pose to `to`. `shift` gives the offset of the
  // picture, which may change during the flight.
  Routine Fly(Ref<SceneObject> eye, CameraPose to, std::function<Vector3()> shift) const;

  float _delta = 0.6f;
  Curve _animationCurve = Curve::EaseInOut(0, 0, 1, 1);
  FIELDS(_delta, _animationCurve)
};
