#pragma once

#include "battle/powerups/power_up_controller_base.h"

// The common part of turret and helicopter. After `_delay` they choose the first enemy that they
// can reach, aim at him for one second, hit him, and choose again.
class GunPowerUpController : public PowerUpControllerBase {
 protected:
  // `noTarget` is the id that is sent while there is none.
  explicit GunPowerUpController(int16_t noTarget) : _noTarget(noTarget), _targetId(noTarget) {}

  void Begin(const PowerUp& powerUp) override;
  virtual bool CanReach(const TankController& enemy) { return true; }
  void StepGun();
  // Call it in every frame. True once in each round: when the round has lasted `seconds` and the
  // target is alive.
  bool ShotIsDue(float seconds);
  // The time from playing the card until the gun is in place.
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
