/*
 * Carries a commander's effect as one `ScaleBias` for each quantity and declares the sums that
 * apply it. Several commanders are first added into one change, starting from `One`, and that
 * total is then added to a tank's or a drone's own change. Because the parts add instead of
 * multiplying, the order of the commanders makes no difference to the rule.
 */
#pragma once

#include "data/gear/drone_attributes.h"
#include "data/tanks/tank_attributes.h"

// `CommanderData::AttributesChange`: all that a commander changes at one level. It starts as `One`.
struct CommanderAttributesChange {
  // Only declared here, since the type is still incomplete inside its own body. `One` is defined
  // below, `Zero` in the source file.
  static const CommanderAttributesChange One, Zero;

  ScaleBias CardCd() const { return _cardCd; }
  ScaleBias CardUseTime() const { return _cardUseTime; }
  ScaleBias Movement() const { return _movement; }
  ScaleBias FireSpeed() const { return _fireSpeed; }
  ScaleBias DroneRoundsPerMinute() const { return _droneRoundsPerMinute; }
  ScaleBias DroneAttackRadius() const { return _droneAttackRadius; }
  ScaleBias DroneDamage() const { return _droneDamage; }
  ScaleBias ApDamage() const { return _apDamage; }
  ScaleBias RocketDamage() const { return _rocketDamage; }
  ScaleBias HeDamage() const { return _heDamage; }
  ScaleBias CardCdForDefense() const { return _cardCdForDefense; }
  ScaleBias ADDArmo() const { return _addArmo; }

  // Compares field by field and exactly, with no tolerance for rounding.
  bool operator==(const CommanderAttributesChange&) const = default;

  ScaleBias _cardCd, _cardUseTime, _movement, _fireSpeed, _droneRoundsPerMinute, _droneAttackRadius,
      _droneDamage, _apDamage, _rocketDamage, _heDamage, _cardCdForDefense, _addArmo;
  FIELDS(_cardCd, _cardUseTime, _movement, _fireSpeed, _droneRoundsPerMinute, _droneAttackRadius,
         _droneDamage, _apDamage, _rocketDamage, _heDamage, _cardCdForDefense, _addArmo)
};
// Takes the default of every field, so it relies on a default `ScaleBias` being the neutral one.
inline constexpr CommanderAttributesChange CommanderAttributesChange::One;

// Each of these adds what the commander has above `One`, so 1.1 and 1.2 give 1.3.
CommanderAttributesChange operator+(const CommanderAttributesChange& sum,
                                    const CommanderAttributesChange& commander);
// Works on a copy of the tank's change, so the result must be used.
TankAttributesChange operator+(TankAttributesChange tank,
                               const CommanderAttributesChange& commander);
DroneAttributesChange operator+(DroneAttributesChange drone,
                                const CommanderAttributesChange& commander);
