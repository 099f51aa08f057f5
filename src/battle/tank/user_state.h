#pragma once

#include <cstdint>
#include <string>

#include "core/types/unique_id.h"
#include "engine/base/ordered_map.h"
#include "engine/fields/fields.h"
#include "engine/math/vectors.h"

// `TankController::EnergyNum`: one source of second energy, as the energy bar shows it.
struct EnergyNum {
  bool operator==(const EnergyNum&) const = default;

  int32_t priority = 0, cur = 0, max = 0;
  FIELDS(priority, cur, max)
};

namespace TankNetwork {

// A tank as the server has it after the input of one tick.
struct UserState {
  bool operator==(const UserState&) const = default;

  int32_t tick = 0;
  Vector3 position{0};
  float rotation = 0, velocity = 0, turnVelocity = 0, turretRotation = 0, turretTargetRotation = 0;
  int32_t energy = 0;
  float reload = 0, subWeaponReload = 0;
  int16_t shells = 0, subWeaponShells = 0;
  float idleTime = 0, timeWithoutDamage = 0, respawnTime = 0;
  int32_t integral = 0;
  bool possessIntegralBooster = false;
  UniqueId subWeaponAmmoId;
  OrderedMap<int32_t, float> cardCoolingTimeItems;  // Seconds left, by the deck's slot.
  uint16_t secondEnergy = 0;
  OrderedMap<std::string, EnergyNum> everySecondEnergy;
  FIELDS(tick, position, rotation, velocity, turnVelocity, turretRotation, turretTargetRotation,
         energy, reload, subWeaponReload, shells, subWeaponShells, idleTime, timeWithoutDamage,
         respawnTime, integral, possessIntegralBooster, subWeaponAmmoId, cardCoolingTimeItems,
         secondEnergy, everySecondEnergy)
};

}  // namespace TankNetwork

using TankNetwork::UserState;
