#pragma once

#include "battle/tank/tank_controller.h"
#include "support/engine/hand.h"

// Fights as somebody does who has just learnt it: he turns the gun towards the nearest enemy, and
// fires. Two fingers or the mouse and the keys do it, and each call takes a few frames.
class Gunner {
 public:
  explicit Gunner(World& world) : _world(world), _finger(world, 1) {}

  // Null while he has no tank, or sees no living enemy.
  static TankController* Enemy();
  // To the enemy from where the gun points, in degrees.
  static float MissedBy();
  void Aim();
  // Holds W down, and turns when the tank is stuck.
  void Drive();
  void Fire();
  void LetGo();

 private:
  World& _world;
  Hand _finger;
};
