#pragma once

#include <vector>

class TankController;

// Further hits that a drone deals with the same shot.
struct DroneAreaHit {
  struct Hit {
    int Damage;
    TankController& Attacker;
    TankController& Taragt;
  };

  std::vector<Hit> Hits;
};

// One shot of a drone, as its skills may change it. It is good until the frame ends.
struct DroneHit {
  int Damage;
  TankController& Attacker;
  TankController& Target;
  DroneAreaHit AreaHit;
};
