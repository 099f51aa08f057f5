// What the garage's cameras share. All of them stand on the main camera's object, and one at a time
// is enabled.
#pragma once

#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/world/component.h"

class IFocusableCamera {
 public:
  virtual ~IFocusableCamera() = default;

  // By how much it shifts the picture.
  virtual Vector3 Offset() const { return Vector3(0); }
};

struct CameraPose {
  static CameraPose Of(const SceneObject& object) { return {object.Position(), object.Rotation()}; }

  Vector3 position{0};
  Quaternion rotation;
};

struct CameraFlight {
  // Takes the camera on `eye` from where it is. `shift` moves its picture, and may change
  // meanwhile.
  Routine Fly(Ref<SceneObject> eye, CameraPose to, std::function<Vector3()> shift) const;

  float _delta = 0.6f;
  Curve _animationCurve = Curve::EaseInOut(0, 0, 1, 1);
  FIELDS(_delta, _animationCurve)
};
