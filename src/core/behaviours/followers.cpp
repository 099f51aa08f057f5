/*
 * Updates an object's position, rotation or height from where other objects are. The two followers
 * do so in `OnLateFrame` and the scaling in `OnFrame`, and each leaves its object alone while a
 * needed link is empty.
 */
#include "core/behaviours/followers.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(Framework::FollowTransform);
REGISTER_COMPONENT(Framework::CameraScreenAnchor);
REGISTER_COMPONENT(SizeByDistance);

namespace Framework {

void FollowTransform::OnLateFrame() {
  if (!_source) return;
  // With no axis chosen, the position is not written at all.
  if (_positionMask.HasAny())
    Object().SetPosition(_positionMask.Pick(Object().Position(), _source->Position()));
  if (_rotationMask.HasAny())
    Object().SetEulerAngles(_rotationMask.Pick(Object().EulerAngles(), _source->EulerAngles()));
}

Vector3 CameraScreenAnchor::Transform(const Camera& sourceCamera, Vector3 sourcePosition,
                                      const Camera& targetCamera) {
  // Viewport coordinates are relative to each camera's view, so a point at the centre of one (0.5,
  // 0.5) lands at the centre of the other.
  return targetCamera.ViewportToWorldPoint(sourceCamera.WorldToViewportPoint(sourcePosition));
}

Camera* CameraScreenAnchor::TargetCamera() {
  if (_targetCamera) return _targetCamera.Get();
  // The search runs only while no camera is remembered, and a camera set by hand takes precedence.
  if (!_autoTargetCamera) _autoTargetCamera = Object().Root().GetComponentInChildren<Camera>();
  return _autoTargetCamera.Get();
}

void CameraScreenAnchor::OnLateFrame() {
  const Camera *from = SourceCamera(), *to = TargetCamera();
  if (!_source || !from || !to) return;
  Vector3 position = Transform(*from, _source->Position(), *to);
  // Replaces only the world z, after the projection has settled x and y.
  if (_setDepth) position.z = _depth;
  Target().SetPosition(position);
}

}  // namespace Framework

void SizeByDistance::OnFrame() {
  if (!_main || !_objectToScale) return;
  Vector3 scale = _objectToScale->LocalScale();
  // Only y changes: if the curve gives 2 at distance 10, an object 10 units from the camera gets a
  // y scale of 2.
  scale.y = _scalingCurve.Evaluate(glm::distance(Object().Position(), _main->Object().Position()));
  _objectToScale->SetLocalScale(scale);
}
