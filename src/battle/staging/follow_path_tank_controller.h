#pragma once

#include "battle/bots/bot_route.h"
#include "battle/input/controller.h"
#include "engine/world/hook.h"

class TankController;

// Drives a staged tank along waypoints, on ways that it plans over the map's navigation mesh. It
// works the tank's controls as a player does.
class FollowPathTankController final : public Controller {
 public:
  struct Waypoint {
    Vector3 Point{0};
    float SpeedMultiplier = 1, WaitTime = 0;
    Hook<> _OnArrive;
    FIELDS(Point, SpeedMultiplier, WaitTime, _OnArrive)
  };

  void StartMove() { MoveToWaypoint(0); }
  // Does nothing if there is no such waypoint.
  void MoveToWaypoint(int index);
  void MoveToNextWaypoint() { MoveToWaypoint(_currentWayPoint + 1); }
  // If there is no path to the point, the tank stays where it is.
  void MoveToTarget(Vector3 point);
  void FollowPath(std::span<const Vector3> points);
  // Pause and continue on the same path.
  void StopMove() { _paused = true; }
  void ResumeMove() { _paused = false; }
  bool IsMoving() const { return _moving && !_paused; }
  std::vector<Waypoint>& Waypoints() { return _waypoints; }

  void Fire(bool fire) { _fireState = fire; }
  // `angle` is a yaw in the world; `direction` holds x and z.
  void TurretToAngle(float angle);
  void TurretToDirection(Vector2 direction);
  void TurretToTransform(SceneObject& target);
  // Keeps the turret aimed at `target`.
  void TurretFollow(SceneObject& target);
  void TurretLookForward();

  Hook<> _onEndPath;

  // An operation for a scene's data, which gives `true` or `false`, a yaw, or the path of an object
  // like "/Player/TurretPivot" as a text.
  template <auto Method>
  void Read(std::string argument) {
    Call(Method, argument);
  }

 private:
  void Call(void (FollowPathTankController::*method)(bool), const std::string& state);
  void Call(void (FollowPathTankController::*method)(float), const std::string& yaw);
  void Call(void (FollowPathTankController::*method)(SceneObject&), const std::string& path);
  void OnStart() override;
  void Process() override;
  void WaitTimeEnd();
  void Arrive();
  void Steer();
  void TurnTurret();
  float YawTo(const SceneObject& target) const;

  Ref<TankController> _controller;
  int _currentWayPoint = 0;
  size_t _current = 0;  // The corner that it drives to.
  std::vector<Vector3> _points;
  Vector3 _target{0};
  Vector2 _direction{0};
  float _speedMultiplier = 1, _turretRotation = 0;
  bool _moving = false, _paused = false, _fireState = false, _turretLookForward = true;
  Ref<SceneObject> _turretLookTransform;

  bool _moveOnStart = false;
  std::vector<Waypoint> _waypoints;
  FIELDS(_moveOnStart, _waypoints, _onEndPath)
};
