#include "battle/input/classic_steering.h"

#include "battle/tank/tank_motion.h"
#include "engine/math/scalar.h"

namespace {

// A thumb never holds the stick exactly straight, so deviations up to this angle count as straight.
constexpr float kStraightDegrees = 10;

// The hull turns by the sine of the angle that is left. A small angle is widened, or the last
// degrees would take seconds; a large one is narrowed, or the tank would back away instead.
float TurnFor(float angleLeft) {
  const float limit = Clamp(std::abs(angleLeft), 60, 90);
  return Clamp(2.5f * angleLeft, -limit, limit);
}

}  // namespace

ClassicSteering ClassicSteering::For(Vector2 stick, float aimFromHull, bool dragging) {
  if (stick == Vector2(0)) return {stick, dragging};
  const float stickAngle = std::atan2(stick.x, stick.y) * kRadToDeg;
  const bool straight = std::abs(std::abs(stickAngle) - 90) >= 90 - kStraightDegrees;
  if (!straight && dragging) return {stick, true};

  // The angle between hull and stick that is passed on to the movement step.
  float fromHull = stickAngle;
  if (straight) {
    const float wished = DeltaAngle(0, stickAngle + aimFromHull);
    const bool reverses = stick.y < 0 && std::abs(wished) > 90;
    fromHull = reverses ? 180 - TurnFor(DeltaAngle(180, wished)) : TurnFor(wished);
  }
  return {Rotate2D(stick, DeltaAngle(fromHull - aimFromHull, stickAngle) * kDegToRad), straight};
}
