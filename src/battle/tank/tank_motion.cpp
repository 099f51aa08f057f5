/*
 * Turns a stick position into the movement of hull and turret for one fixed physics step.
 * ShapeStick() prepares the direction stored in an input, HullDemand() splits it into turning and
 * driving, and Drive() integrates both and returns the wished displacement. StopAtCollision() and
 * DepenetrateFromGround() then correct speeds from what the caller found out about obstacles and
 * ground. All state is in the caller's TankMotion.
 */
#include "battle/tank/tank_motion.h"

#include "data/tanks/tank_attributes.h"
#include "engine/time/clock.h"

namespace {

// A stick that is nearly sideways only turns; reversing steers the other way, as in a car.
Vector2 SteerLikeACar(Vector2 stick) {
  constexpr float kPureTurn = 15;
  if (stick.x == 0) return stick;
  // A stick at (1, 0.2) is about 11 degrees from sideways and becomes (1, 0). At (1, -0.5), about
  // 27 degrees, it becomes (-1, -0.5).
  if (std::atan2(std::abs(stick.y), std::abs(stick.x)) * kRadToDeg <= kPureTurn)
    return {stick.x, 0};
  return stick.y < 0 ? Vector2(-stick.x, stick.y) : stick;
}

}  // namespace

Vector2 Rotate2D(Vector2 v, float radians) {
  const float cos = std::cos(radians), sin = std::sin(radians);
  return {v.x * cos - v.y * sin, v.x * sin + v.y * cos};
}

float ClampAngle(float currAngle, int divisions) {
  const float half = 360.f / static_cast<float>(divisions) / 2;
  const int halves = TruncateToInt(currAngle / half);
  // With 8 divisions half is 22.5. An angle of 50 holds 2 halves and gives 45; 70 holds 3, an odd
  // number, and goes on to 90.
  return half * static_cast<float>(halves) + (halves % 2 != 0 ? half * Sign(currAngle) : 0);
}

bool IsDiff(Vector3 one, Vector3 two) {
  return glm::any(glm::greaterThan(glm::abs(two - one), Vector3(0.001f)));
}

std::string FormatVector(Vector3 v) {
  const auto text = [](float x) {
    return fmt::format("{}{:07.4f}", x < 0 ? "-" : "", std::abs(x));
  };
  return fmt::format("{}, {}, {}", text(v.x), text(v.y), text(v.z));
}

Vector2 ShapeStick(Vector2 stick, bool newMoveMode, float speedBonus, bool scoped) {
  stick = ClampLength(newMoveMode ? SteerLikeACar(stick) : stick, 1) * (1 + speedBonus);
  return scoped ? stick * 0.2f : stick;
}

Vector2 HullDemand(const TankMotion& motion, Vector2 stick, bool newMoveMode) {
  const float stickAngle = std::atan2(-stick.x, stick.y) * kRadToDeg;
  // In the old mode the stick is relative to the turret's target. If the hull is 90 degrees past
  // it, a stick of (0, 1) becomes (-1, 0), which turns the hull back.
  const float bodyAngle =
      newMoveMode ? 0 : DeltaAngle(motion.turretTargetRotation, motion.rotation);
  return Rotate2D({0, glm::length(stick)}, (stickAngle + bodyAngle) * kDegToRad);
}

Vector3 Drive(TankMotion& motion, Vector2 demand, const TankAttributes& attributes, float mass) {
  motion.turnVelocity +=
      Clock::kPhysicsStep * (demand.x * attributes.TurnForce() / mass -
                             attributes.RotationFriction() * motion.turnVelocity);
  // Without a demand the turn ends at once, while the forward speed fades through friction.
  if (Approximately(demand.x, 0)) motion.turnVelocity = 0;
  motion.rotation += motion.turnVelocity * Clock::kPhysicsStep;

  motion.velocity += Clock::kPhysicsStep * (demand.y * attributes.Force() / mass -
                                            attributes.ForwardFriction() * motion.velocity);
  return Yaw(motion.rotation) * kForward * motion.velocity * Clock::kPhysicsStep;
}

void StopAtCollision(TankMotion& motion, bool pushedBack) {
  constexpr int kApart = 5;
  // Gaps of up to four free steps count as the same contact, so a hull rattling along a wall keeps
  // its speed.
  if (pushedBack && motion.stepsFree >= kApart) motion.velocity = motion.turnVelocity = 0;
  motion.stepsFree = pushedBack ? 0 : motion.stepsFree + 1;
}

std::optional<float> DepenetrateFromGround(TankMotion& motion, float height, float gravity) {
  constexpr float kResting = 0.005f;
  if (height > 0 && height < kResting) return std::nullopt;
  float rise = 0;
  if (height > kResting) {
    motion.verticalVelocity += gravity * Clock::kPhysicsStep;
    rise = motion.verticalVelocity * Clock::kPhysicsStep;
  }
  if (height + rise >= kResting) return rise;
  motion.verticalVelocity = 0;
  // Lands in the middle of the resting band: a height of -0.01 gives a rise of 0.0125.
  return kResting / 2 - height;
}

void TurnTurret(TankMotion& motion, float target, float turretSpeed) {
  constexpr float kSmoothTime = 0.1f;
  const float from = motion.turretRotation;
  motion.turretTargetRotation = target;
  // Goes the short way round, so from 350 to 10 the goal is 370 and the angle may leave 0 to 360.
  motion.turretRotation = SmoothDamp(from, from + DeltaAngle(from, target), motion.turretVelocity,
                                     kSmoothTime, Clock::kPhysicsStep, turretSpeed);
}
