/*
 * Steers a tank through its controls from waypoint to waypoint. `MoveToWaypoint` starts the
 * waypoint's wait, `WaitTimeEnd` has a path planned, and `FollowPath` stores its corners in
 * `_points`. `Process` heads for the corner at `_current`, and after the last one `Arrive` raises
 * the events and starts the next waypoint. The turret is independent of this: it keeps a fixed
 * yaw, follows an object or looks along the hull, and `TurnTurret` updates `_turretRotation` to
 * match.
 */
#include "battle/staging/follow_path_tank_controller.h"

#include "battle/tank/tank_controller.h"
#include "engine/json/json.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(FollowPathTankController)
    .Operation("StartMove", &FollowPathTankController::StartMove)
    .Operation("MoveToWaypoint", &FollowPathTankController::MoveToWaypoint)
    .Operation("MoveToNextWaypoint", &FollowPathTankController::MoveToNextWaypoint)
    .Operation("StopMove", &FollowPathTankController::StopMove)
    .Operation("ResumeMove", &FollowPathTankController::ResumeMove)
    .Operation("TurretLookForward", &FollowPathTankController::TurretLookForward)
    .Operation("Fire", &FollowPathTankController::Read<&FollowPathTankController::Fire>)
    .Operation("TurretToAngle",
               &FollowPathTankController::Read<&FollowPathTankController::TurretToAngle>)
    .Operation("TurretToTransform",
               &FollowPathTankController::Read<&FollowPathTankController::TurretToTransform>)
    .Operation("TurretFollow",
               &FollowPathTankController::Read<&FollowPathTankController::TurretFollow>);

void FollowPathTankController::Call(void (FollowPathTankController::*method)(bool),
                                    const std::string& state) {
  (this->*method)(Json::Parse(state).value().AsBool());
}

void FollowPathTankController::Call(void (FollowPathTankController::*method)(float),
                                    const std::string& yaw) {
  (this->*method)(static_cast<float>(Json::Parse(yaw).value().AsDouble()));
}

void FollowPathTankController::Call(void (FollowPathTankController::*method)(SceneObject&),
                                    const std::string& path) {
  // The first name in the path picks the root and the rest is searched below it:
  // "/Player/TurretPivot" looks for "/TurretPivot" under "Player". The slash after `top` keeps a
  // root "Play" from matching. If a matching root lacks the object, the search goes on with the
  // next root.
  for (SceneObject* root : World::Current().Roots()) {
    const std::string top = "/" + root->name;
    if (path != top && !path.starts_with(top + "/")) continue;
    if (SceneObject* target = root->Find(path.substr(top.size()))) return (this->*method)(*target);
  }
  Log::Error("There is no object \"{}\" for the turret of \"{}\"", path, Object().Path());
}

void FollowPathTankController::OnStart() {
  _controller = GetComponent<TankController>();
  RegisterControlable(*_controller);
  if (_moveOnStart) StartMove();
}

void FollowPathTankController::MoveToWaypoint(int index) {
  // Also covers `StartMove` on a tank without waypoints.
  if (index < 0 || index >= std::ssize(_waypoints)) return;
  _currentWayPoint = index;
  _speedMultiplier = _waypoints[index].SpeedMultiplier;
  // The wait comes before the drive to the waypoint, not after the arrival. A wait still pending
  // must go, because `WaitTimeEnd` reads `_currentWayPoint` and would set off for the new waypoint
  // too early.
  CancelInvoke("WaitTimeEnd");
  Invoke("WaitTimeEnd", _waypoints[index].WaitTime, [this] { WaitTimeEnd(); });
}

void FollowPathTankController::WaitTimeEnd() { MoveToTarget(_waypoints[_currentWayPoint].Point); }

void FollowPathTankController::MoveToTarget(Vector3 point) {
  _target = point;
  const NavMesh* mesh = NavSurface::Current();
  NavPath path;
  if (mesh && mesh->CalculatePath(_controller->Position(), point, path)) FollowPath(path.corners);
}

void FollowPathTankController::FollowPath(std::span<const Vector3> points) {
  if (points.empty()) return;
  // A copy, because `MoveToTarget` passes the corners of a local path.
  _points.assign(points.begin(), points.end());
  _current = 0;
  _moving = true;
}

void FollowPathTankController::Process() {
  _direction = Vector2(0);
  if (_moving && !_paused) {
    // The index moves on only when the corner is within reach. With three corners, reaching the
    // first two steers to the next one; reaching the third makes `_current` 3 and calls `Arrive`,
    // and the stick stays at zero for this step. `_points` cannot be empty here, as `FollowPath`
    // sets `_moving` only after filling it.
    if (glm::distance(_controller->Position(), _points[_current]) < BotRoute::kReach &&
        ++_current == _points.size())
      Arrive();
    else
      Steer();
  }
  // Comes after `Steer`, which therefore works with the turret's yaw from the previous step.
  TurnTurret();
  _controller->MoveDirection(_direction * _speedMultiplier);
  // The tank counts the turret from its hull.
  _controller->TurretAngle(DeltaAngle(_controller->Motion().rotation, _turretRotation));
  _controller->FireButtonState(_fireState);
}

void FollowPathTankController::Arrive() {
  // Cleared before the event, so that a path started by a listener sets it again and is left alone
  // below.
  _moving = false;
  // A path given straight to `FollowPath` needs no waypoints; then only `_onEndPath` is raised.
  if (_currentWayPoint < std::ssize(_waypoints)) _waypoints[_currentWayPoint]._OnArrive.Raise();
  if (_moving) return;  // A listener may have given it a new target.
  if (_currentWayPoint + 1 < std::ssize(_waypoints))
    MoveToNextWaypoint();
  else
    _onEndPath.Raise();
}

// The tank reads the stick relative to its turret.
void FollowPathTankController::Steer() {
  _direction = StickTowards(_points[_current] - _controller->Position(), _turretRotation);
}

void FollowPathTankController::TurnTurret() {
  // If neither applies, the yaw from `TurretToAngle` stays as it is.
  if (_turretLookForward)
    _turretRotation = _controller->Motion().rotation;
  else if (_turretLookTransform)
    _turretRotation = YawTo(*_turretLookTransform);
}

float FollowPathTankController::YawTo(const SceneObject& target) const {
  return YawOf(target.Position() - _controller->Position());
}

void FollowPathTankController::TurretToAngle(float angle) {
  // Both modes have to be off, or `TurnTurret` would overwrite the angle in the next step.
  _turretLookForward = false;
  _turretLookTransform = nullptr;
  _turretRotation = angle;
}

void FollowPathTankController::TurretToDirection(Vector2 direction) {
  TurretToAngle(YawOf({direction.x, 0, direction.y}));
}

void FollowPathTankController::TurretToTransform(SceneObject& target) {
  // Takes the yaw once; `TurretFollow` has it taken anew in each step.
  TurretToAngle(YawTo(target));
}

void FollowPathTankController::TurretFollow(SceneObject& target) {
  _turretLookForward = false;
  _turretLookTransform = &target;
}

void FollowPathTankController::TurretLookForward() {
  _turretLookTransform = nullptr;
  _turretLookForward = true;
}
