#pragma once

#include "battle/tank/user_input.h"

// What a player's controls, a bot or a script drives. The calls fill in the next step's input.
class Controllable {
 public:
  virtual ~Controllable() = default;

  virtual bool AllowFireHold() const = 0;
  virtual int MaxScopeLevel() const = 0;
  virtual void MoveDirection(Vector2 direction) = 0;
  // `angle` is the sum of all drags so far.
  virtual void TurretAngle(float angle) = 0;
  virtual void FireButtonState(bool pressed) = 0;
  virtual void SubWeaponFireButtonState(bool pressed) = 0;
  virtual void SubWeaponReloadButtonState() = 0;
  virtual void ScopeButtonState(int level) = 0;
  virtual void TouchedScreen(bool touched) = 0;
  // Queues an input on the server.
  virtual void RegisterNetworkInput(const UserInput& input) = 0;
};
