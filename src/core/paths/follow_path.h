/*
 * Declares movers that take turns on one object: the base's `OnStart` may call the virtual
 * `Enable`, and an override of that calls the base to turn the others off.
 */
#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"
#include "engine/world/hook.h"

namespace Agent {

// A way of moving an object. Enabling one disables the object's others.
class Movement : public Component {
 public:
  virtual void Enable();
  virtual void Disable() = 0;

 protected:
  void OnStart() override;

 private:
  bool _moveOnStart = false;
  FIELDS(_moveOnStart)
};

// Moves a target along a smooth curve through the waypoints, and pulls the object's body after it.
class FollowPath final : public Movement {
 public:
  enum class PlayMode { Once, Loop, PingPong };

  struct Waypoint {
    Vector3 Point{0};
    float SpeedMultiplier = 1, WaitTime = 0;
    Hook<> _OnArrive;
    FIELDS(Point, SpeedMultiplier, WaitTime, _OnArrive)
  };

  void Enable() override;
  // Keeps the place on the curve; with `_precalculatePath` the next `Enable` goes on from there.
  void Disable() override { _running = _enabled = false; }

  float MoveSpeed() const { return _moveSpeed; }
  void SetSpeed(float speed) { _moveSpeed = speed; }
  std::vector<Waypoint>& Waypoints() { return _waypoints; }

  Hook<> _onEndPath;

 private:
  void OnStart() override;
  void OnPhysics() override;

  void BuildCurve();
  // The radius grows with the speed, 0.2 at speed 2, as a faster target takes longer steps.
  bool Reached(Vector3 point) const {
    return glm::distance(point, _targetPosition) <= _moveSpeed * 0.1f;
  }
  void MoveTarget();
  void Arrive();
  void AdjustSpeed();
  void NextPoint();
  void Pull();

  float _moveSpeed = 1, _effectRange = 0.5f, _acceleration = 2, _rotationSpeed = 5;
  PlayMode _playMode = PlayMode::Once;
  bool _precalculatePath = true, _uniformPath = false;
  std::vector<Waypoint> _waypoints;

  std::vector<Vector3> splinePoints;
  int _currentPoint = 0;
  float _currentSpeed = 0, _timer = 0;
  // `_running` moves the target and `_enabled` pulls the object; the end of a `Once` path clears
  // only the first.
  bool _running = false, _enabled = false, _forward = true;
  // Indexes of the waypoint being waited at and of the last one reached.
  std::optional<size_t> _waitingPoint, _effectWaypoint;
  Vector3 _startPosition{0}, _targetPosition{0}, _lookDirection = kForward;
  FIELDS_AND(Movement, _moveSpeed, _effectRange, _acceleration, _rotationSpeed, _playMode,
             _precalculatePath, _uniformPath, _waypoints, _onEndPath)
};

}  // namespace Agent
