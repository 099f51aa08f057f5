/*
 * Does the arithmetic on a tank's attributes and on the changes to them, and checks the ranges
 * that content must keep. The operators work through FieldByField, so each field is combined with
 * its counterpart. Changes are joined with Accumulate or Addition and then multiplied onto the
 * attributes. Subtracting two sets of attributes gives their difference in the same type.
 */
#include "data/tanks/tank_attributes.h"

#include "core/text/format.h"
#include "data/content_check.h"

namespace {

// A template, because attributes and changes use the same field names with different types. The
// placeholders go by position, so a new field needs its place in both the text and the arguments.
std::string Describe(std::string_view type, const auto& a) {
  return FormatInvariant(
      "{0} [TurnForce={1}, Force={2}, ForwardFriction={3}, RotationFriction={4}, "
      "RoundsPerMinute={5} TurretSpeed={6}, TotalEnergy={7}, BaseDamage={8}, "
      "FrontDamageMultiplier={9}, BackDamageMultiplier={10}, SideDamageMultiplier={11}, "
      "LowEnergyDamageMultiplier={12}, FullEnergyDamageMultiplier={13}, FrontArmorMultiplier={14}, "
      "BackArmorMultiplier={15}, SideArmorMultiplier={16}, ZoomLevel={17}, Shells={18}]",
      type, a._turnForce, a._force, a._forwardFriction, a._rotationFriction, a._roundsPerMinute,
      a._turretSpeed, a._totalEnergy, a._baseDamage, a._frontDamageMultiplier,
      a._backDamageMultiplier, a._sideDamageMultiplier, a._lowEnergyDamageMultiplier,
      a._fullEnergyDamageMultiplier, a._frontArmorMultiplier, a._backArmorMultiplier,
      a._sideArmorMultiplier, a._zoomLevel, a._shells);
}

}  // namespace

const TankAttributesChange TankAttributesChange::Zero = One - One;

// Starts from a copy of this change, so fields not set here stay as they are. Those that are set
// lose their earlier value and are not multiplied with it. One movement factor drives both forces:
// 1.1 scales _turnForce and _force alike.
TankAttributesChange TankAttributesChange::ForCustoms(float armor, float attack, float movement,
                                                      float fireSpeed) const {
  TankAttributesChange change = *this;
  change._turnForce = change._force = ScaleBias::Scaled(movement);
  change._roundsPerMinute = ScaleBias::Scaled(fireSpeed);
  change._totalEnergy = ScaleBias::Scaled(armor);
  change._baseDamage = ScaleBias::Scaled(attack);
  return change;
}

TankAttributesChange TankAttributesChange::Accumulate(const TankAttributesChange& value) const {
  return *this * value;
}

// Bonuses add up instead of compounding: scales of 1.2 and 1.5 give 1.2 + (1.5 - 1) = 1.7, where
// Accumulate gives 1.8.
TankAttributesChange TankAttributesChange::Addition(const TankAttributesChange& value) const {
  return *this + (value - One);
}

TankAttributesChange TankAttributesChange::operator*(int times) const {
  // FieldByField wants two operands, so this change is passed twice and the second value is
  // ignored.
  return FieldByField(*this, *this, [times](ScaleBias pair, ScaleBias) { return pair * times; });
}

std::string TankAttributesChange::ToString() const { return Describe("AttributesChange", *this); }

TankAttributes TankAttributes::operator*(const TankAttributesChange& change) const {
  // The untyped std::multiplies accepts a different type on each side, here a plain number and a
  // ScaleBias.
  return FieldByField(*this, change, std::multiplies());
}

TankAttributes TankAttributes::operator-(const TankAttributes& other) const {
  return FieldByField(*this, other, []<class T>(T a, T b) -> T {
    // Integers are subtracted as doubles, so the difference cannot overflow before TruncateToInt
    // brings it back to a whole number.
    if constexpr (std::integral<T>)
      return TruncateToInt(static_cast<double>(a) - b);
    else
      return a - b;
  });
}

std::string TankAttributes::ToString() const { return Describe("Attributes", *this); }

// Meant for the attributes of a tank, not for a result of operator-, where zero and negative
// values are normal.
void TankAttributes::Check(ContentCheck& check) const {
  check.Above("_turnForce", _turnForce, 0);
  check.Above("_force", _force, 0);
  check.Above("_roundsPerMinute", _roundsPerMinute, 0);
  check.Above("_turretSpeed", _turretSpeed, 0);
  check.Above("_totalEnergy", _totalEnergy, 0);
  check.Above("_frontDamageMultiplier", _frontDamageMultiplier, 0);
  check.Above("_backDamageMultiplier", _backDamageMultiplier, 0);
  check.Above("_sideDamageMultiplier", _sideDamageMultiplier, 0);
  check.Above("_lowEnergyDamageMultiplier", _lowEnergyDamageMultiplier, 0);
  check.Above("_fullEnergyDamageMultiplier", _fullEnergyDamageMultiplier, 0);
  check.Above("_frontArmorMultiplier", _frontArmorMultiplier, 0);
  check.Above("_sideArmorMultiplier", _sideArmorMultiplier, 0);
  check.Above("_backArmorMultiplier", _backArmorMultiplier, 0);
  check.Above("_zoomLevel", _zoomLevel, 0);
  check.Above("_shells", _shells, 0);
  // With more, one physics step would brake the tank beyond standing still.
  check.Within("_forwardFriction", _forwardFriction, 0.01, 30);
  check.Within("_rotationFriction", _rotationFriction, 0.01, 30);
  // The screens show it as a 16-bit number.
  check.Within("_baseDamage", _baseDamage, 1, INT16_MAX);
}
