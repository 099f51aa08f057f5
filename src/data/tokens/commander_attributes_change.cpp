/*
 * Combines changes by addition: commanders with each other, then the sum with a tank or a drone.
 * Each operator returns a new value and leaves the caller's operands as they were.
 */
#include "data/tokens/commander_attributes_change.h"

// `One` is constexpr, so it is ready before this line runs. `One`, not `Zero`, is the operand that
// leaves a sum unchanged.
const CommanderAttributesChange CommanderAttributesChange::Zero = One - One;

CommanderAttributesChange operator+(const CommanderAttributesChange& sum,
                                    const CommanderAttributesChange& commander) {
  return FieldByField(sum, commander, std::mem_fn(&ScaleBias::Addition));
}

// Card times and the damage by ammunition are not carried over; a caller reads those from the
// commander's change.
TankAttributesChange operator+(TankAttributesChange tank,
                               const CommanderAttributesChange& commander) {
  // Movement acts twice: with 1.2 on the tank and 1.1 here, turning and driving force both become
  // 1.3.
  tank._turnForce = tank._turnForce.Addition(commander._movement);
  tank._force = tank._force.Addition(commander._movement);
  tank._roundsPerMinute = tank._roundsPerMinute.Addition(commander._fireSpeed);
  tank._totalEnergy = tank._totalEnergy.Addition(commander._addArmo);
  return tank;
}

DroneAttributesChange operator+(DroneAttributesChange drone,
                                const CommanderAttributesChange& commander) {
  drone._visualAreaRadius = drone._visualAreaRadius.Addition(commander._droneAttackRadius);
  drone._attackIncrease = drone._attackIncrease.Addition(commander._droneDamage);
  drone._roundsPerMinute = drone._roundsPerMinute.Addition(commander._droneRoundsPerMinute);
  return drone;
}
