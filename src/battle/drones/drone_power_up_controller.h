#pragma once

#include "battle/drones/drone_flight.h"
#include "battle/powerups/power_up_controller_base.h"
#include "engine/storage/asset.h"

class DroneBulletBase;
class DroneVisual;

// A card's drone. For the card's time it fires once a second at the first enemy in reach, cloaked
// or not.
class DronePowerUpController final : public PowerUpControllerBase {
  void Begin(const PowerUp& powerUp) override;
  void Step() override;
  bool IsOver() const override;
  void Show() override;
  void Animate() override;
  void Receive(bool initial) override;
  void WireInitial(StateWire& wire) override { wire(_time, _radius, _casterId, _cardId); }
  void WireUpdate(StateWire& wire) override { wire(_position, _targetId, _shootTimer, _timer); }

  float Swing(float seconds) const { return _time > 0 ? seconds / _time : 0; }
  TankController* FindTarget();
  void OnPowerUpHiEvent(int16_t userId, int16_t id);

  DroneFlight _flight;
  Ref<DroneVisual> _drone;
  Ref<DroneBulletBase> _missile;
  Asset<ObjectTemplate> _explosion;

  float _radius = 0, _shootTimer = 0;
  Vector3 _position{0};
  int16_t _targetId = -1;
  Ref<TankController> _target;
  bool _shot = false, _cloaked = false;
  // The tank at which the drone was last seen to fire, until its hit is reported.
  Ref<TankController> _firedAt;
  FIELDS_AND(PowerUpControllerBase, _flight, _drone, _missile, _explosion)
};
