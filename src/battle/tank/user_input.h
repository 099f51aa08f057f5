#pragma once

#include <cstdint>

#include "core/types/unique_id.h"
#include "engine/math/vectors.h"

namespace TankNetwork {

// What a driver wants in one physics step.
struct UserInput {
  // Clears everything but the tick.
  void Reset() { *this = {.tick = tick}; }
  bool operator==(const UserInput&) const = default;

  void Wire(auto& wire) {
    wire(tick, direction, fire, subWeaponFire, turretAngle);
    if (fire)
      wire(ammoId);
    else if (wire.kReading)
      ammoId = {};
    wire(newMoveMode, scopeLevel);
  }

  int32_t tick = 0;
  Vector2 direction{0};  // The stick: x turns, y drives.
  bool fire = false, subWeaponFire = false;
  float turretAngle = 0;
  UniqueId ammoId;
  // If set, the stick is read relative to the hull, else relative to the turret.
  bool newMoveMode = false;
  int16_t scopeLevel = 0;
};

}  // namespace TankNetwork

using TankNetwork::UserInput;
