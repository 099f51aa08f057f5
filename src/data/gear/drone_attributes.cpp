/*
 * Combines changes to a drone's values with each other and applies them to the drone.
 */
#include "data/gear/drone_attributes.h"

#include "core/text/format.h"

// `One` is constexpr, so it has its value before this line runs, whatever the order of static
// initialization.
const DroneAttributesChange DroneAttributesChange::Zero = One - One;

DroneAttributesChange DroneAttributesChange::Accumulate(const DroneAttributesChange& value) const {
  return *this * value;
}

// Only what `value` has beyond `One` is added: scales of 1.1 and 1.2 give 1.3, where `Accumulate`
// gives 1.32.
DroneAttributesChange DroneAttributesChange::Addition(const DroneAttributesChange& value) const {
  return *this + (value - One);
}

std::string DroneAttributesChange::ToString() const {
  return FormatInvariant(
      "DroneAttributesChange [MoveSpeed={0}, VisualAreaRadius={1}, AttackIncrease={2}, "
      "PowerIncrease={3}, RoundsPerMinute={4}]",
      _moveSpeed, _visualAreaRadius, _attackIncrease, _powerIncrease, _roundsPerMinute);
}

DroneAttributes DroneAttributes::operator*(const DroneAttributesChange& change) const {
  DroneAttributes changed = FieldByField(*this, change, std::multiplies());
  // Replaces the product that `FieldByField` left here, starting from the unchanged value: 0.1
  // with a scale of 1.2 and no bias gives 0.3, not 0.12.
  changed._attackIncrease =
      _attackIncrease + (change._attackIncrease.Scale() - 1) + change._attackIncrease.Bias();
  return changed;
}
