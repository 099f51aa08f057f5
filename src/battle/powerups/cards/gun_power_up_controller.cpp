#include "battle/powerups/cards/gun_power_up_controller.h"

#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"

void GunPowerUpController::Begin(const PowerUp& powerUp) {
  _position = powerUp.CastPosition;
  _radius = Card<AttackCardData>()->AreaRadius();
}

float GunPowerUpController::Delay() const { return Card<AttackCardData>()->AnimDelay(); }

void GunPowerUpController::StepGun() {
  if (!_caster) return Aim(nullptr);
  if (!_target) {
    const TankSpan near = EnemiesWithin(_position, _radius);
    const auto first = std::ranges::find_if(near, [&](auto* enemy) { return CanReach(*enemy); });
    Aim(first == near.end() ? nullptr : *first);
  }
  if (!_target) return;
  _shootTimer += Clock::kPhysicsStep;
  if (_shootTimer < 1) return;
  if (_target->IsAlive()) Strike(*_target, Card<AttackCardData>()->DamageMultiplier());
  Aim(nullptr);
}

void GunPowerUpController::Aim(TankController* target) {
  _target = target;
  _targetId = target ? target->UserId() : _noTarget;
  _shootTimer = 0;
}

void GunPowerUpController::Receive(bool) { _target = Session().TankControllerFromId(_targetId); }

// States come too seldom to show the last tenth of a second of a round, so a client goes on
// counting between them. The next state may then set its clock back a little, which must not count
// as a new round.
bool GunPowerUpController::ShotIsDue(float seconds) {
  if (!HasAuthority() && _target) _shootTimer += Time::DeltaTime();
  if (_shootTimer < seconds * 0.6f) _shot = false;
  if (_shootTimer <= seconds || std::exchange(_shot, true)) return false;
  return _target && _target->IsAlive();
}
