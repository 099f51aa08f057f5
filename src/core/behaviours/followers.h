// Components that place an object by another one.
#pragma once

#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/graphics/camera.h"

namespace Framework {

struct Vector3Mask {
  bool X = false, Y = false, Z = false;

  bool HasAny() const { return X || Y || Z; }
  // `other` on the masked axes, `own` on the rest.
  Vector3 Pick(Vector3 own, Vector3 other) const {
    return {X ? other.x : own.x, Y ? other.y : own.y, Z ? other.z : own.z};
  }
  FIELDS(X, Y, Z)
};

// Takes some axes of another object's position and rotation.
class FollowTransform final : public Component {
  void OnLateFrame() override;

  Link<SceneObject> _source;
  Vector3Mask _positionMask, _rotationMask;
  FIELDS(_source, _positionMask, _rotationMask)
};

// Keeps the target, as one camera sees it, on the spot of the screen where another shows the
// source.
class CameraScreenAnchor final : public Component {
 public:
  static Vector3 Transform(const Camera& sourceCamera, Vector3 sourcePosition,
                           const Camera& targetCamera);

  SceneObject& Target() const { return _target ? *_target : Object(); }
  Camera* SourceCamera() const { return _sourceCamera ? _sourceCamera.Get() : Camera::Main(); }
  Camera* TargetCamera();

 private:
  void OnLateFrame() override;

  Link<SceneObject> _source, _target;
  Link<Camera> _sourceCamera, _targetCamera, _autoTargetCamera;
  bool _setDepth = true;
  float _depth = 0;
  FIELDS(_source, _sourceCamera, _target, _targetCamera, _setDepth, _depth)
};

}  // namespace Framework

// Sets an object's height by this one's distance from the main camera.
class SizeByDistance final : public Component {
  void OnStart() override { _main = Camera::Main(); }
  void OnFrame() override;

  Curve _scalingCurve;
  Ref<SceneObject> _objectToScale;
  Ref<Camera> _main;
  FIELDS(_scalingCurve, _objectToScale)
};
