/*
 * Combines changes to the second weapon and applies them to its attributes, field by field.
 * Accumulate multiplies two changes, while Addition sums their distances from One.
 */
#include "data/tanks/accessory_attributes.h"

#include "core/text/format.h"

// One is constexpr, so it has its value before this runs, whatever the order in which files are
// initialised.
const AccessoryWeaponAttributes AccessoryWeaponAttributes::Zero = One - One;

AccessoryWeaponAttributes AccessoryWeaponAttributes::operator+(
    const AccessoryWeaponAttributes& other) const {
  AccessoryWeaponAttributes sum = FieldByField(*this, other, std::plus());
  sum._bulletReplacementTime = ScaleBias::Biased(sum._bulletReplacementTime.Bias());
  return sum;
}

AccessoryWeaponAttributes AccessoryWeaponAttributes::Accumulate(
    const AccessoryWeaponAttributes& value) const {
  return *this * value;
}

AccessoryWeaponAttributes AccessoryWeaponAttributes::Addition(
    const AccessoryWeaponAttributes& value) const {
  return *this + (value - One);
}

std::string AccessoryWeaponAttributes::ToString() const {
  return FormatInvariant(
      "AccessoryWeaponAttributes [Damage={0}, BulletCapacity={1}, BulletReplacementTime={2}, "
      "AttackInterval={3}",
      _damage, _bulletCapacity, _bulletReplacementTime, _attackInterval);
}

AccessoryAttributes AccessoryAttributes::operator*(const AccessoryWeaponAttributes& change) const {
  return FieldByField(*this, change, std::multiplies());
}

// The fields not named keep their defaults, as in One, and so change nothing.
AccessoryAttributes AccessoryAttributes::operator*(const TankAttributesChange& change) const {
  return *this * AccessoryWeaponAttributes{._damage = change.BaseDamage()};
}

AccessoryAttributes AccessoryAttributes::operator-(const AccessoryAttributes& other) const {
  return FieldByField(*this, other, std::minus());
}
