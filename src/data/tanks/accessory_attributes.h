// The second weapon that some tanks carry.
#pragma once

#include "data/tanks/tank_attributes.h"

enum class AccessoryWeapon { Null, MachineGun, RocketLauncher };

// `TankData::AccessoryWeaponAttributes`: despite its name, a change.
struct AccessoryWeaponAttributes {
  static const AccessoryWeaponAttributes One, Zero;

  ScaleBias Damage() const { return _damage; }
  ScaleBias BulletCapacity() const { return _bulletCapacity; }
  ScaleBias BulletReplacementTime() const { return _bulletReplacementTime; }
  ScaleBias AttackInterval() const { return _attackInterval; }

  // Unlike in other sums, the scale of the replacement time becomes 1 here. The server does the
  // same.
  AccessoryWeaponAttributes operator+(const AccessoryWeaponAttributes& other) const;
  AccessoryWeaponAttributes Accumulate(const AccessoryWeaponAttributes& value) const;
  AccessoryWeaponAttributes Addition(const AccessoryWeaponAttributes& value) const;
  bool operator==(const AccessoryWeaponAttributes&) const = default;
  std::string ToString() const;

  ScaleBias _damage, _bulletCapacity, _bulletReplacementTime, _attackInterval;
  FIELDS(_damage, _bulletCapacity, _bulletReplacementTime, _attackInterval)
};
inline constexpr AccessoryWeaponAttributes AccessoryWeaponAttributes::One;

struct AccessoryAttributes {
  float Damage() const { return _damage; }
  float BulletCapacity() const { return _bulletCapacity; }
  float BulletReplacementTime() const { return _bulletReplacementTime; }
  float AttackInterval() const { return _attackInterval; }

  AccessoryAttributes operator*(const AccessoryWeaponAttributes& change) const;
  // Only the damage follows a change of the tank.
  AccessoryAttributes operator*(const TankAttributesChange& change) const;
  AccessoryAttributes operator-(const AccessoryAttributes& other) const;
  bool operator==(const AccessoryAttributes&) const = default;

  float _damage = 0, _bulletCapacity = 0, _bulletReplacementTime = 0, _attackInterval = 0;
  FIELDS(_damage, _bulletCapacity, _bulletReplacementTime, _attackInterval)
};
