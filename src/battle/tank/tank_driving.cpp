/*
 * Moves the hull and the turret by one step of input, and can force the tank into a given state.
 * The touch methods only write the wishes into _userInput; Move takes a UserInput, updates _motion
 * and then poses the tank through Place. ForceState overwrites the same _motion, so the next Move
 * goes on from there.
 */
#include "battle/tank/tank_controller.h"
#include "engine/world/world.h"

float TankController::MaxSpeed() const {
  // The speed at which friction, growing with speed and mass, cancels the force: a force of 600
  // with friction 2 and mass 30 gives 10.
  return _currentAttributes.Force() / (_currentAttributes.ForwardFriction() * _mass);
}

int TankController::DistanceTo(const TankController& other) const {
  return std::max(RoundToInt(glm::distance(Position(), other.Position())) - tankDistance, 0);
}

void TankController::MoveDirection(Vector2 direction) {
  _userInput.direction =
      ShapeStick(direction, _userInput.newMoveMode, MovementModifier.Current(), ScopeActive());
  TankVisual().SetEngineState(_userInput.direction == Vector2(0) ? EngineState::Idle
                                                                 : EngineState::Accelerating);
}

// In the classic mode the turret keeps its aim during a drag, and turns with the hull between two.
// Both bases are kept up to date, so that the aim does not jump when the player changes the mode.
void TankController::TurretAngle(float angle) {
  // Example for the classic mode: with the hull at 90 and an offset of 30 the base is 60. If the
  // hull turns to 100 between drags, the base follows to 70; during a drag it stays at 60 and the
  // offset grows to 40.
  if (_userInput.newMoveMode || _isDragging)
    _rotationOffset = _motion.rotation - _rotationWhenPressed;
  else
    _rotationWhenPressed = _motion.rotation - _rotationOffset;
  _userInput.turretAngle = _rotationWhenPressed + angle;
}

void TankController::TouchedScreen(bool touched) {
  // Only a change of touch matters here, so repeated calls with the same value leave both bases
  // alone.
  if (_isDragging && !touched) _rotationOffset = _motion.rotation - _rotationWhenPressed;
  if (!_isDragging && touched && !_userInput.newMoveMode)
    _rotationWhenPressed = _motion.rotation - _rotationOffset;
  _isDragging = touched;
}

void TankController::ResetTurret() {
  _rotationWhenPressed = _userInput.newMoveMode ? _motion.turretTargetRotation : 0;
  _rotationOffset = 0;
  // Has to be cleared before TurretAngle(0). In the classic mode that call then sets the base to
  // the hull's rotation, so the turret points ahead; in the new mode the present aim is kept.
  _isDragging = false;
  TurretAngle(0);
}

void TankController::Move(const UserInput& input) {
  const Vector2 stick = ClampLength(input.direction, 1 + MovementModifier.Current());
  ChangeMoveState(stick);
  const Vector2 demand = HullDemand(_motion, stick, input.newMoveMode);
  if (!Approximately(demand.y, 0)) _idle.Set(0, input.tick);

  const Vector3 move = Drive(_motion, demand, _currentAttributes, _mass);
  const Vector3 push = Depenetration(Yaw(_motion.rotation), move);
  // A push of exactly zero means that nothing was touched.
  StopAtCollision(_motion, push != Vector3(0));
  Vector3 position = Position() + move + push;
  position.y +=
      DepenetrateFromGround(_motion, position.y, Service<Physics>().gravity.y).value_or(0);
  Place({position, _motion.rotation});

  TurnTurret(_motion, input.turretAngle, _currentAttributes.TurretSpeed());
  _turretPivot->SetRotation(Yaw(_motion.turretRotation));
}

void TankController::ChangeMoveState(Vector2 stick) {
  const bool still = stick == Vector2(0);
  // Raises the event only when the tank starts or stops, not on each step.
  if (std::exchange(_stoodStill, still) == still) EventTankMoveOrStop.Raise(!still);
}

Vector3 TankController::Depenetration(Quaternion newRotation, Vector3 moveDelta) {
  Physics& physics = Service<Physics>();
  const BoxCollider& hull = *_boxCollider;
  const Vector3 trial = hull.Object().Position() + moveDelta;
  // The sphere is a coarse search around the place the tank wants to reach. ComputePenetration
  // then decides whether the hull really overlaps.
  physics.OverlapSphere(trial, _collisionRadius, Layers::StopsTanks, _obstacles);

  Vector3 push(0);
  for (const Collider* obstacle : _obstacles) {
    if (obstacle == &hull) continue;
    const auto apart = physics.ComputePenetration(hull, trial, newRotation, *obstacle);
    if (!apart) continue;
    // Two tanks that touch are each moved by half.
    const float share = obstacle->Object().tag == Tags::TankChassis ? 0.5f : 1;
    // The height is dropped, so obstacles push sideways only. An overlap of 0.4 moves the tank by
    // 0.4 at a wall, but by 0.2 at another tank.
    push += Vector3(apart->direction.x, 0, apart->direction.z) * (apart->distance * share);
  }
  return push;
}

void TankController::OnCollisionEnter(Collider&) { EventCollided.Raise(); }

void TankController::Place(TankPose pose) {
  Object().SetRotation(Yaw(pose.rotation));
  Object().SetPosition(pose.position);
}

void TankController::InitState() {
  _motion.rotation = _motion.turretRotation = _motion.turretTargetRotation =
      Object().EulerAngles().y;
  _userInput.turretAngle = _motion.rotation;
}

void TankController::ForceState(const UserState& state) {
  _motion.velocity = state.velocity;
  _motion.turnVelocity = state.turnVelocity;
  _motion.rotation = state.rotation;
  _motion.turretRotation = state.turretRotation;
  _motion.turretTargetRotation = state.turretTargetRotation;
  _motion.turretVelocity = 0;
  // Shells and reload are taken over only if the state is recent enough, while the motion is
  // overwritten in any case.
  TakeMagazines(state);
  Place({state.position, state.rotation});
  _turretPivot->SetRotation(Yaw(state.turretRotation));
}
