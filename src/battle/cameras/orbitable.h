#pragma once

#include "battle/layers.h"
#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/world/component.h"

namespace engine {
class Camera;
}
struct TankCamDistance;

// Has the camera on its object circle a target, and keeps walls from coming between the two. It
// moves in the late step, after the target has.
class Orbitable : public Component {
 public:
  // Jumps to yaw 0 and the lowest pitch.
  void SetTarget(SceneObject* target, Vector3 rotationOffset = Vector3(0));
  // Follows another target with the same angles and distance.
  void SwitchTarget(SceneObject* target) { _target = target; }
  SceneObject* GetTarget() const { return _target.Get(); }

  // The camera glides to these angles. Returns the pitch after it was limited.
  float SetRotation(float yaw, float pitch);
  float InstantRotation(float yaw, float pitch);
  // The yaw and the pitch.
  Vector2 InitialRotation() const { return {0, _yMinLimit}; }
  // 0 is the nearest, 1 the farthest.
  void SetDistance(float factor) { _distance = Lerp(_distanceMin, _distanceMax, factor); }

  void EnableOrbit() { SetEnabled(true); }
  void DisableOrbit() { SetEnabled(false); }

  TankCamDistance Limits() const;
  void SetLimits(const TankCamDistance& limits);
  // Changes the limits over one second.
  Routine SetNewDistance(TankCamDistance limits);

  float YMinLimit() const { return _yMinLimit; }
  float YMaxLimit() const { return _yMaxLimit; }
  float MinDistance() const { return _distanceMin; }
  float MaxDistance() const { return _distanceMax; }
  void SetMaxDistance(float distance) { _distanceMax = distance; }
  Vector3 PosOffset() const { return _posOffset; }
  // An offset along the camera's own axes, to which it glides.
  Vector3 PosOffsetBySelf() const { return _posOffsetBySelf; }
  void SetPosOffsetBySelf(Vector3 offset) { _posOffsetBySelf = offset; }
  // Shifts the picture, and not the object.
  Vector3 VisualOffset() const { return _visualOffset; }
  void SetVisualOffset(Vector3 offset) { _visualOffset = offset; }

 protected:
  void OnCreated() override;
  void OnLateFrame() override;

  // Null until the object has been active.
  Camera* Lens() const;

 private:
  void ZoomWithPitch();
  void AvoidWalls();
  void Place();
  Vector3 SlideOwnOffset();

  Ref<Camera> _camera;
  float _distance = 0, _yMinOffset = 0, _translateLerpTime = 0;
  // How many metres nearer to the target walls have pushed the camera.
  float _pushedIn = 0;
  // X is the pitch, Y the yaw.
  float _targetRotationX = 0, _targetRotationY = 0, _currentRotationX = 0, _currentRotationY = 0;
  Vector3 _currentCamPosOffsetBySelf{0}, _rotationOffset{0};

  Ref<SceneObject> _target;
  float _distanceMin = 1, _distanceMax = 5, _yMinLimit = 10, _yMaxLimit = 45;
  // How quickly the angles reach their targets, and how quickly the distance grows again once a
  // wall has passed. If the latter is 0, the distance jumps.
  float _drag = 4, _returnDrag = 0;
  // The look for walls starts this far above the target, so that fences don't count.
  float _rayLift = 0;
  bool _zoom = true;  // The distance grows with the pitch.
  Vector3 _posOffset{0}, _posOffsetBySelf{0}, _visualOffset{0};
  Curve _yMinCurve;  // Raises the lowest pitch, by the yaw.
  FIELDS(_target, _distanceMin, _distanceMax, _yMinLimit, _yMaxLimit, _drag, _returnDrag, _rayLift,
         _zoom, _posOffset, _posOffsetBySelf, _visualOffset, _yMinCurve)
};

// How far one can see in this direction, `reach` at most, before an obstacle of these layers.
float FreeView(Vector3 from, Vector3 way, float reach, int obstacles = Layers::StopsCamera);

// Has the camera draw as if it were moved and turned in its view space, while its object stays.
void ShiftView(Camera& camera, Vector3 shift, Vector3 turn = Vector3(0));
