#pragma once

#include "battle/powerups/power_up_controller_base.h"

// What turret and helicopter share: after `_delay` they hold the first enemy that they can reach
// for a second, strike it, and choose again.
class GunPowerUpController : public PowerUpControllerBase {
 protected:
  // `noTarget` is the id that is sent while there is none.
  explicit GunPowerUpController(int16_t noTarget) : _noTarget(noTarget), _targetId(noTarget) {}

  void Begin(const PowerUp& powerUp) override;
  virtual bool CanReach(const TankController& enemy) { return true; }
  void StepGun();
  // For every frame. True once in each round, when its clock has passed `seconds` and the target
  // lives.
  bool ShotIsDue(float seconds);
  // From the cast until it is in place.
  float Delay() const;

  float _radius = 0;
  Vector3 _position{0};
  Ref<TankController> _target;

 private:
  void Receive(bool initial) override;
  void WireUpdate(StateWire& wire) override { wire(_targetId, _shootTimer, _timer); }
  void Aim(TankController* target);

  const int16_t _noTarget;
  int16_t _targetId;
  float _shootTimer = 0;
  bool _shot = false;
};
