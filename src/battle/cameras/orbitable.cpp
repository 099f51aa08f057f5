#include "battle/cameras/orbitable.h"

#include "battle/layers.h"
#include "data/tanks/tank_data.h"
#include "engine/graphics/camera.h"
#include "engine/physics/physics.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(Orbitable);

namespace {

// Marks the distance that walls allow as unknown, as after a jump to a new place: the next frame
// then sets it at once instead of gliding to it.
constexpr float kUnknown = -1;

Vector3 OrbitPoint(Vector3 center, Vector3 angles, Vector3 ownOffset, float distance) {
  return center + Euler(angles) * (ownOffset - kForward * distance);
}

// How far the camera can move in this direction, `reach` at most.
float RoomFrom(Vector3 pivot, Vector3 way, float reach) {
  constexpr float kClearance = 1.5f, kLeastShare = 0.625f;
  const float free = FreeView(pivot, way, reach + kClearance);
  return std::min(std::max(free - kClearance, free * kLeastShare), reach);
}

// A wall to the side limits the camera less than one right behind it. This is how much further the
// camera may go when the wall stands `degrees` to the side.
float AllowanceFor(float degrees) {
  constexpr float kNear = 25, kSlope = 0.3f;
  return degrees < kNear ? kSlope * degrees * degrees / (2 * kNear)
                         : kSlope * (degrees - kNear / 2);
}

// The lowest pitch at which `point` still appears above the picture's lower edge.
float LeastPitch(Vector3 place, Vector3 point) {
  constexpr float kLowestInView = 22;
  const Vector3 down = place - point;
  return kRadToDeg * std::atan2(down.y, glm::length(Vector2(down.x, down.z))) - kLowestInView;
}

}  // namespace

float FreeView(Vector3 from, Vector3 way, float reach, int obstacles) {
  const auto freeWay = [&](int mask, Physics::Triggers triggers) {
    const auto wall = Service<Physics>().Raycast(from, way, reach, mask, triggers);
    return wall ? wall->distance : reach;
  };
  // Triggers on the layer `ShortWall` exist only to stop the camera.
  return std::min(freeWay(obstacles, Physics::Triggers::Ignore),
                  freeWay(Layers::Mask(Layers::ShortWall), Physics::Triggers::Include));
}

void ShiftView(Camera& camera, Vector3 shift, Vector3 turn) {
  camera.SetViewMatrix(Placement(shift, Euler(turn), Vector3(1)) * camera.OrdinaryViewMatrix());
}

void Orbitable::OnCreated() { _camera = GetComponent<Camera>(); }

Camera* Orbitable::Lens() const { return _camera.Get(); }

void Orbitable::SetTarget(SceneObject* target, Vector3 rotationOffset) {
  _target = target;
  _rotationOffset = rotationOffset;
  _currentRotationX = SetRotation(0, _yMinLimit);
  _currentRotationY = 0;
  _pushedIn = kUnknown;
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
  _pushedIn = kUnknown;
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

// A wall counts before it stands in the way, and the less the further it is to the side. So the
// lens glides in and out as the view turns, and keeps clear of the corners that it passes.
void Orbitable::AvoidWalls() {
  constexpr float kWidest = 48, kStep = 4, kRateIn = 12;
  const Vector3 pivot = _target->Position() + kUp * _rayLift;
  const Vector3 wish =
      OrbitPoint(_target->Position() + _posOffset, {_currentRotationX, _currentRotationY, 0},
                 _currentCamPosOffsetBySelf, _distance);
  const float reach = glm::distance(wish, pivot);
  const Vector3 way = Normalized(wish - pivot);
  const float most = RoomFrom(pivot, way, reach);

  // The rays to the sides stand still while the view turns, or it would move in steps.
  float room = most;
  for (float side = -kWidest - Repeat(_currentRotationY, kStep); side <= kWidest; side += kStep) {
    const float there = RoomFrom(pivot, AngleAxis(side, kUp) * way, reach);
    room = std::min(room, there + AllowanceFor(std::abs(side)));
  }
  const float wanted = reach - room;
  const bool jumps = _returnDrag <= 0 || _pushedIn == kUnknown;
  const float share = Time::DeltaTime() * (wanted > _pushedIn ? kRateIn : _returnDrag);
  _pushedIn = jumps ? wanted : std::max(Lerp(_pushedIn, wanted, share), reach - most);
}

void Orbitable::Place() {
  if (!_target) return;
  const Vector3 target = _target->Position();
  Vector3 angles{_currentRotationX, _currentRotationY, 0};
  Vector3 place = OrbitPoint(target + _posOffset, angles, SlideOwnOffset(), _distance);
  if (_pushedIn > 0) {
    place = MoveTowards(place, target + kUp * _rayLift, _pushedIn);
    angles.x = std::max(angles.x, LeastPitch(place, target + kUp * (_rayLift / 2)));
  }
  Object().SetPosition(place);
  Object().SetRotation(Euler(angles) * Euler(_rotationOffset));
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
