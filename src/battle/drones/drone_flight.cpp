/*
 * Works out where a drone flies, what its fire meets and how its model turns. The path functions
 * return a point for a given moment and keep nothing between calls, so the caller owns the timer
 * and the position.
 */
#include "battle/drones/drone_flight.h"

#include "battle/tank/tank_controller.h"

namespace {

// The way in and out is covered in this time, however long the drone waits before it acts.
constexpr float kFlightSeconds = 3;
constexpr float kAhead = 2, kTurnRate = 5;

const TankController* TankOf(const RaycastHit& hit) {
  return hit.collider->Object().GetComponentInParent<TankController>();
}

}  // namespace

// `_finalOffset` stays in world axes, while the sideways swing and the distance ahead turn with
// the tank.
Vector3 DroneFlight::Goal(const TankController& tank, float swing) const {
  return tank.Position() + _finalOffset +
         tank.Object().Rotation() * Vector3(_droneCurve.Evaluate(swing), 0, kAhead);
}

Vector3 DroneFlight::Arriving(const TankController& tank, float seconds, float swing) const {
  // Both ends move with the tank. After 1.5 s the drone is halfway.
  return Lerp(tank.Position() + _startOffset, Goal(tank, swing), seconds / kFlightSeconds);
}

Vector3 DroneFlight::Departing(Vector3 from, Vector3 right, float seconds, float swing) const {
  return Lerp(from, from + _startOffset + _droneCurve.Evaluate(swing) * right,
              seconds / kFlightSeconds);
}

float DroneFlight::Distance(Vector3 drone, const TankController& tank) {
  return glm::distance(Vector3(drone.x, 0, drone.z), tank.Position());
}

Vector3 DroneFlight::AimPoint(const TankController& tank) {
  return {tank.Position().x, 1.2f, tank.Position().z};
}

bool DroneFlight::HitsTank(Vector3 from, Vector3 towards) {
  // The ray does not stop at `towards`, so a tank beyond that point counts as well.
  const auto hit =
      Service<Physics>().Raycast(from, Normalized(towards - from), kRayLength, FireIgnoreMask);
  return hit && TankOf(*hit);
}

Vector3 DroneFlight::LandingPoint(Vector3 from, Vector3 towards, const TankController& target) {
  std::vector<RaycastHit> hits;
  Service<Physics>().RaycastAll(from, Normalized(towards - from), kRayLength, FireIgnoreMask, hits);
  if (hits.empty()) return towards;
  // Looks past whatever stands before the target. If the ray misses the target, the last hit in
  // the list serves instead.
  const auto own = std::ranges::find(hits, &target, TankOf);
  return own == hits.end() ? hits.back().point : own->point;
}

void DroneFlight::Turn(SceneObject& drone, const TankController* target,
                       const TankController* caster) {
  if (!target && !caster) return;
  const Quaternion wanted =
      target ? LookRotation(target->Position() - drone.Position()) : caster->Object().Rotation();
  // Turns by a share of the remaining angle, so the turn slows as it nears its end.
  drone.SetRotation(Slerp(drone.Rotation(), wanted, Time::DeltaTime() * kTurnRate));
}
