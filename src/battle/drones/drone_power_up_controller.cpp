/*
 * Flies a card's drone beside its caster and strikes enemies in reach. Step moves the drone, picks
 * a target and deals the damage, while Animate lets the model glide after `_position` and shows
 * the shot shortly before the strike. Receive turns the target's id back into a tank for Animate.
 * The shot and its explosion are joined through `_firedAt`.
 */
#include "battle/drones/drone_power_up_controller.h"

#include "battle/drones/drone_bullet.h"
#include "battle/drones/drone_visual.h"
#include "battle/effects/effects.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(DronePowerUpController);

namespace {

constexpr float kMoveRate = 5, kFiringInterval = 1, kFiringWindowFrom = 0.9f;

}  // namespace

void DronePowerUpController::Begin(const PowerUp& powerUp) {
  _radius = Card<AttackCardData>()->AreaRadius();
  _position = _flight.Arriving(*_caster, 0, 0);
}

// A drone always arrives, even if the card's time is shorter or the caster has died meanwhile.
bool DronePowerUpController::IsOver() const {
  return !_caster || (_timer >= _flight._delay && (TimeIsUp() || CasterIsDead()));
}

void DronePowerUpController::Step() {
  if (IsOver()) return;
  if (_timer < _flight._delay) {
    _position = _flight.Arriving(*_caster, _timer, Swing(_timer));
    return;
  }
  _position =
      Lerp(_position, _flight.Goal(*_caster, Swing(_timer)), kMoveRate * Clock::kPhysicsStep);
  if (!_target || _target->IsDead()) _target = FindTarget();
  _targetId = _target ? _target->UserId() : DroneFlight::kNobodyInReach;
  // The charge grows only while there is a target, and is kept when one is lost: if that happens
  // at 0.6 s, the next target is struck after another 0.4 s.
  if (!_target || (_shootTimer += Clock::kPhysicsStep) < kFiringInterval) return;

  Strike(*_target, Card<AttackCardData>()->DamageMultiplier());
  // Show binds the hit event only where there is no authority, so here the handler is called
  // directly, before `_targetId` is cleared.
  if (IsShown()) OnPowerUpHiEvent(_targetId, _id);
  _target = nullptr;
  _targetId = -1;
  _shootTimer = 0;
}

TankController* DronePowerUpController::FindTarget() {
  // Takes the first enemy in the list with a tank first on the ray, not the nearest one.
  for (TankController* tank : EnemiesWithin({_position.x, 0, _position.z}, _radius)) {
    if (DroneFlight::HitsTank(_position, tank->Position())) return tank;
  }
  return nullptr;
}

void DronePowerUpController::Show() {
  _drone->Object().SetPosition(_position);
  if (!HasAuthority())
    Session().PowerUpHitEvent.Bind(this, &DronePowerUpController::OnPowerUpHiEvent);
}

void DronePowerUpController::Receive(bool initial) {
  _target = Session().TankControllerFromId(_targetId);
}

void DronePowerUpController::Animate() {
  SceneObject& model = _drone->Object();
  const bool cloaked = _caster && _caster->InCloak;
  // Acts only when the cloak changes, not on each frame.
  if (std::exchange(_cloaked, cloaked) != cloaked)
    cloaked ? _drone->ApplyCloak() : _drone->RemoveCloak();
  if (_caster && ShownTime() < _flight._delay) {
    model.SetPosition(_flight.Arriving(*_caster, ShownTime(), Swing(ShownTime())));
    return model.SetRotation(_caster->Object().Rotation());
  }
  model.SetPosition(Lerp(model.Position(), _position, kMoveRate * Time::DeltaTime()));
  DroneFlight::Turn(model, _target.Get(), _caster.Get());
  // A charge below 0.9 rearms the shot. From 0.9 on it is shown once, about 0.1 s before the
  // strike at 1. `_shot` is not used up while there is no target, so one that appears late can
  // still be fired at.
  if (_shootTimer < kFiringWindowFrom) {
    _shot = false;
  } else if (_target && !std::exchange(_shot, true) && _target->IsAlive()) {
    _firedAt = _target;
    _drone->Shoot(_missile.Get(),
                  DroneFlight::LandingPoint(model.Position(), _target->Position(), *_target));
  }
}

// Clients are not told the power-up's number, so they recognise the hit by the tank that the drone
// has fired at.
void DronePowerUpController::OnPowerUpHiEvent(int16_t userId, int16_t id) {
  // Clearing `_firedAt` makes the explosion play once for each shot shown.
  if (_firedAt && _firedAt->UserId() == userId)
    Effects::Play(_explosion, std::exchange(_firedAt, nullptr)->Position());
}
