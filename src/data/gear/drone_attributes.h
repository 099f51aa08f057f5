#pragma once

#include <string>

#include "data/change_record.h"

// A change of a drone's own values, by commanders and skills. It starts as `One`.
struct DroneAttributesChange {
  static const DroneAttributesChange One, Zero;

  ScaleBias MoveSpeed() const { return _moveSpeed; }
  ScaleBias VisualAreaRadius() const { return _visualAreaRadius; }
  ScaleBias AttackIncrease() const { return _attackIncrease; }
  ScaleBias PowerIncrease() const { return _powerIncrease; }
  ScaleBias RoundsPerMinute() const { return _roundsPerMinute; }

  DroneAttributesChange Accumulate(const DroneAttributesChange& value) const;
  DroneAttributesChange Addition(const DroneAttributesChange& value) const;
  bool operator==(const DroneAttributesChange&) const = default;
  std::string ToString() const;

  ScaleBias _moveSpeed, _visualAreaRadius, _attackIncrease, _powerIncrease, _roundsPerMinute;
  FIELDS(_moveSpeed, _visualAreaRadius, _attackIncrease, _powerIncrease, _roundsPerMinute)
};
inline constexpr DroneAttributesChange DroneAttributesChange::One;

// `DronePowerUpData::Attributes`.
struct DroneAttributes {
  float MoveSpeed() const { return _moveSpeed; }
  float VisualAreaRadius() const { return _visualAreaRadius; }
  float AttackIncrease() const { return _attackIncrease; }
  float PowerIncrease() const { return _powerIncrease; }
  float RoundsPerMinute() const { return _roundsPerMinute; }
  float ReloadTime() const { return 60 / _roundsPerMinute; }

  // The attack increase is not multiplied: the part of the scale above 1 is added to it, as on the
  // server.
  DroneAttributes operator*(const DroneAttributesChange& change) const;
  bool operator==(const DroneAttributes&) const = default;

  float _moveSpeed = 0, _visualAreaRadius = 0, _attackIncrease = 0, _powerIncrease = 0,
        _roundsPerMinute = 0;
  FIELDS(_moveSpeed, _visualAreaRadius, _attackIncrease, _powerIncrease, _roundsPerMinute)
};
