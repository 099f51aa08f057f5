#include "battle/cameras/orbitable.h"

#include "battle/layers.h"
#include "data/tanks/tank_data.h"
#include "engine/graphics/camera.h"
#include "engine/physics/physics.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(Orbitable);

void ShiftView(Camera& camera, Vector3 shift, Vector3 turn) {
  camera.SetViewMatrix(Placement(shift, Euler(turn), Vector3(1)) * camera.OrdinaryViewMatrix());
}

void Orbitable::OnCreated() { _camera = GetComponent<Camera>(); }

Camera* Orbitable::Lens() const { return _camera.Get(); }

void Orbitable::SetTarget(SceneObject* target, Vector3 rotationOffset) {
  _target = target;
  _rotationOffset = rotationOffset;
  _currentRotationX = SetRotation(0, _yMinLimit);
  _currentRotationY = _pushedIn = 0;
  ZoomWithPitch();
  Place();
}

float Orbitable::SetRotation(float yaw, float pitch) {
  _yMinOffset = _yMinCurve.Evaluate(yaw);
  if (pitch < -360) pitch += 360;
  if (pitch > 360) pitch -= 360;
  _targetRotationY = yaw;
  return _targetRotationX = Clamp(pitch, _yMinLimit + _yMinOffset, _yMaxLimit);
}

float Orbitable::InstantRotation(float yaw, float pitch) {
  _currentRotationX = SetRotation(yaw, pitch);
  _currentRotationY = yaw;
  _pushedIn = 0;
  Place();
  return _currentRotationX;
}

TankCamDistance Orbitable::Limits() const {
  return {_distanceMin, _distanceMax, _yMinLimit, _yMaxLimit, _posOffset};
}

void Orbitable::SetLimits(const TankCamDistance& limits) {
  _distanceMin = limits.MinDistance();
  _distanceMax = limits.MaxDistance();
  _yMinLimit = limits.MinYDistance();
  _yMaxLimit = limits.MaxYDistance();
  _posOffset = limits.PosOffset();
}

Routine Orbitable::SetNewDistance(TankCamDistance limits) {
  const TankCamDistance from = Limits();
  for (float time = 0; time < 1;) {
    time += Time::DeltaTime();
    const auto blend = [&, share = SmoothStep(0, 1, time)](auto value) {
      return Lerp((from.*value)(), (limits.*value)(), share);
    };
    SetLimits({blend(&TankCamDistance::MinDistance), blend(&TankCamDistance::MaxDistance),
               blend(&TankCamDistance::MinYDistance), blend(&TankCamDistance::MaxYDistance),
               blend(&TankCamDistance::PosOffset)});
    co_await EndOfFrame{};
  }
  SetLimits(limits);
}

void Orbitable::OnLateFrame() {
  if (!_target) return;
  const float share = Time::DeltaTime() * _drag;
  _currentRotationX = LerpAngle(_currentRotationX, _targetRotationX, share);
  _currentRotationY = LerpAngle(_currentRotationY, _targetRotationY, share);
  if (_zoom) ZoomWithPitch();
  _distance = Clamp(_distance, _distanceMin, _distanceMax);
  AvoidWalls();
  Place();
  if (_camera) ShiftView(*_camera, _visualOffset);
}

void Orbitable::ZoomWithPitch() {
  SetDistance(InverseLerp(_yMinLimit, _yMaxLimit, _currentRotationX + _yMinOffset));
}

void Orbitable::AvoidWalls() {
  constexpr float kClearance = 1.5f;
  const Vector3 back = Euler({_currentRotationX, _currentRotationY, 0}) * -kForward;
  const float reach = _distance + kClearance;
  const auto freeWay = [&](int mask, Physics::Triggers triggers) {
    const auto hit = Service<Physics>().Raycast(_target->Position() + kUp * _rayLift, back, reach,
                                                mask, triggers);
    return hit ? hit->distance : reach;
  };
  // Triggers among the short walls are there for the camera alone.
  const float way = std::min(freeWay(Layers::StopsCamera, Physics::Triggers::Ignore),
                             freeWay(Layers::Mask(Layers::ShortWall), Physics::Triggers::Include));
  const float left = _returnDrag > 0 ? Lerp(_pushedIn, 0, Time::DeltaTime() * _returnDrag) : 0;
  _pushedIn = std::max(left, reach - way);
}

void Orbitable::Place() {
  if (!_target) return;
  const Quaternion rotation = Euler({_currentRotationX, _currentRotationY, 0});
  const Vector3 own = SlideOwnOffset() - kForward * (_distance - _pushedIn);
  Object().SetPosition(_target->Position() + _posOffset + rotation * own);
  Object().SetRotation(rotation * Euler(_rotationOffset));
}

Vector3 Orbitable::SlideOwnOffset() {
  constexpr float kSlideTime = 0.3f;
  if (_posOffsetBySelf == _currentCamPosOffsetBySelf) return _posOffsetBySelf;
  _translateLerpTime += Time::DeltaTime();
  if (_translateLerpTime < kSlideTime)
    return Lerp(_currentCamPosOffsetBySelf, _posOffsetBySelf, _translateLerpTime / kSlideTime);
  _translateLerpTime = 0;
  return _currentCamPosOffsetBySelf = _posOffsetBySelf;
}
