/*
 * Moves a target from sample to sample of a curve and sets the body's horizontal velocity towards
 * it. In a physics step the target moves first, then `Arrive` and `AdjustSpeed` react to its new
 * place, and `NextPoint` picks the next sample. Arrival is judged by the target, so the object
 * itself may still be behind.
 */
#include "core/paths/follow_path.h"

#include "core/paths/spline_utils.h"
#include "engine/physics/rigidbody.h"
#include "engine/world/component_class.h"

namespace Agent {

REGISTER_COMPONENT(Movement)
    .Operation("Enable", &Movement::Enable)
    .Operation("Disable", &Movement::Disable);
REGISTER_COMPONENT(FollowPath);

void Movement::Enable() {
  for (Movement* other : Object().GetComponents<Movement>()) {
    if (other != this) other->Disable();
  }
}

void Movement::OnStart() {
  if (_moveOnStart) Enable();
}

void FollowPath::OnStart() {
  // Comes before the base's `OnStart`, which may call `Enable`, and that returns at once without a
  // curve.
  if (_precalculatePath) BuildCurve();
  Movement::OnStart();
}

void FollowPath::Enable() {
  if (!_precalculatePath) BuildCurve();
  if (_currentPoint >= std::ssize(splinePoints) - 1) return;
  Movement::Enable();
  Object().GetOrAddComponent<Rigidbody>().isKinematic = false;
  _running = _enabled = true;
}

void FollowPath::BuildCurve() {
  if (_waypoints.empty()) return;
  _waypoints.front().Point = _startPosition = _targetPosition = Object().Position();
  std::vector<Vector3> points;
  for (const Waypoint& waypoint : _waypoints) points.push_back(waypoint.Point);
  // A faster object gets wider steps: 0.05 at speed 1, 0.1 at speed 15.
  splinePoints = SplineUtils::GenerateSplinePoints(points, 0.05f + (_moveSpeed - 1) * 0.05f / 14,
                                                   _uniformPath);
  _currentSpeed = _moveSpeed;
  _currentPoint = 0;
  _lookDirection = Object().Forward();
  if (_playMode == PlayMode::Once) _waypoints.back().WaitTime = 10;
}

void FollowPath::OnPhysics() {
  if (!_enabled || splinePoints.empty()) return;
  // `Pull` also runs once the path has ended, so the object still closes up on the target.
  if (_running) {
    MoveTarget();
    Arrive();
    AdjustSpeed();
    if (Reached(splinePoints[_currentPoint])) NextPoint();
  }
  Pull();
}

void FollowPath::MoveTarget() {
  const Vector3 velocity =
      Normalized(splinePoints[_currentPoint] - _targetPosition) * _currentSpeed;
  _targetPosition += velocity * Clock::kPhysicsStep;
  // Keeps the old direction when the target stands or moves straight up, as there is none to turn
  // to.
  if (velocity.x != 0 || velocity.z != 0) _lookDirection = {velocity.x, 0, velocity.z};
  Object().SetRotation(
      Nlerp(Object().Rotation(), LookRotation(_lookDirection), _rotationSpeed * Time::DeltaTime()));
}

void FollowPath::Arrive() {
  for (size_t i = 0; i < _waypoints.size(); ++i) {
    // Remembers the last waypoint reached, so staying within its reach raises no second arrival.
    if (!Reached(_waypoints[i].Point) || std::exchange(_effectWaypoint, i) == i) continue;
    if (_waypoints[i].WaitTime > 0 && !_waitingPoint) {
      _waitingPoint = i;
      _timer = 0;
    }
    _waypoints[i]._OnArrive.Raise();
  }
}

void FollowPath::AdjustSpeed() {
  if (_waitingPoint) {
    const Waypoint& waypoint = _waypoints.at(*_waitingPoint);
    if (Reached(waypoint.Point)) _currentSpeed = 0;
    _timer += Clock::kPhysicsStep;
    // The speed stays 0 for this step; the next one takes it from `_effectWaypoint` again.
    if (_timer > waypoint.WaitTime) _waitingPoint.reset();
  } else if (_effectWaypoint) {
    _currentSpeed = _waypoints.at(*_effectWaypoint).SpeedMultiplier * _moveSpeed;
  }
}

void FollowPath::NextPoint() {
  const int next = _currentPoint + (_forward ? 1 : -1);
  if (next >= 0 && next < std::ssize(splinePoints)) {
    _currentPoint = next;
    return;
  }
  _onEndPath.Raise();
  switch (_playMode) {
    case PlayMode::PingPong:
      // `_currentPoint` stays at the end; the next call goes inward from there.
      _forward = !_forward;
      break;
    case PlayMode::Loop:
      Object().SetPosition(_startPosition);
      // A target at the end of the path would pull the body straight back.
      _targetPosition = _startPosition;
      _currentPoint = 0;
      break;
    case PlayMode::Once:
      _running = false;
      Object().GetOrAddComponent<Rigidbody>().velocity = Vector3(0);
      break;
  }
}

void FollowPath::Pull() {
  Rigidbody& body = Object().GetOrAddComponent<Rigidbody>();
  const Vector3 pull =
      (_targetPosition - Object().Position()) * _acceleration * Clock::kPhysicsStep * 100.f;
  // The vertical velocity is kept, so gravity still acts.
  body.velocity = {pull.x, body.velocity.y, pull.z};
}

}  // namespace Agent
