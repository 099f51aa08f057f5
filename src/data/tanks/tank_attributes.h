#pragma once

#include <string>

#include "data/change_record.h"
#include "data/fwd.h"

// One value for each of a tank's eighteen attributes.
template <class Real, class Whole>
struct TankAttributeFields {
  Real TurnForce() const { return _turnForce; }
  Real Force() const { return _force; }
  Real ForwardFriction() const { return _forwardFriction; }
  Real RotationFriction() const { return _rotationFriction; }
  Real RoundsPerMinute() const { return _roundsPerMinute; }
  Real TurretSpeed() const { return _turretSpeed; }
  Whole TotalEnergy() const { return _totalEnergy; }
  Whole BaseDamage() const { return _baseDamage; }
  Real FrontDamageMultiplier() const { return _frontDamageMultiplier; }
  Real BackDamageMultiplier() const { return _backDamageMultiplier; }
  Real SideDamageMultiplier() const { return _sideDamageMultiplier; }
  Real LowEnergyDamageMultiplier() const { return _lowEnergyDamageMultiplier; }
  Real FullEnergyDamageMultiplier() const { return _fullEnergyDamageMultiplier; }
  Real FrontArmorMultiplier() const { return _frontArmorMultiplier; }
  Real SideArmorMultiplier() const { return _sideArmorMultiplier; }
  Real BackArmorMultiplier() const { return _backArmorMultiplier; }
  Whole ZoomLevel() const { return _zoomLevel; }
  Whole Shells() const { return _shells; }

  bool operator==(const TankAttributeFields&) const = default;

  Real _turnForce{}, _force{}, _forwardFriction{}, _rotationFriction{}, _roundsPerMinute{},
      _turretSpeed{};
  Whole _totalEnergy{}, _baseDamage{};  // Hit points, and the damage of one shot.
  // Factors for the damage that the tank does, by the side that it hits and by the target's energy.
  Real _frontDamageMultiplier{}, _backDamageMultiplier{}, _sideDamageMultiplier{},
      _lowEnergyDamageMultiplier{}, _fullEnergyDamageMultiplier{};
  // Factors for the damage that the tank takes.
  Real _frontArmorMultiplier{}, _sideArmorMultiplier{}, _backArmorMultiplier{};
  Whole _zoomLevel{}, _shells{};
  FIELDS(_turnForce, _force, _forwardFriction, _rotationFriction, _roundsPerMinute, _turretSpeed,
         _totalEnergy, _baseDamage, _frontDamageMultiplier, _backDamageMultiplier,
         _sideDamageMultiplier, _lowEnergyDamageMultiplier, _fullEnergyDamageMultiplier,
         _frontArmorMultiplier, _sideArmorMultiplier, _backArmorMultiplier, _zoomLevel, _shells)
};

// `TankData::AttributesChange`. It starts as `One`; change_record.h has its arithmetic.
struct TankAttributesChange : TankAttributeFields<ScaleBias, ScaleBias> {
  static const TankAttributesChange One, Zero;

  // With these five attributes set to pure scales, as the configuration states a custom's effect.
  TankAttributesChange ForCustoms(float armor, float attack, float movement, float fireSpeed) const;

  TankAttributesChange Accumulate(const TankAttributesChange& value) const;
  TankAttributesChange Addition(const TankAttributesChange& value) const;
  // Multiplies only the scales, and not the biases.
  TankAttributesChange operator*(int times) const;
  std::string ToString() const;
};
inline constexpr TankAttributesChange TankAttributesChange::One;

// `TankData::Attributes`.
struct TankAttributes : TankAttributeFields<float, int> {
  float ReloadTime() const { return 60 / _roundsPerMinute; }

  // The whole numbers are rounded down.
  TankAttributes operator*(const TankAttributesChange& change) const;
  TankAttributes operator-(const TankAttributes& other) const;
  std::string ToString() const;
  void Check(ContentCheck& check) const;
};
