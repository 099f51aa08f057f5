/*
 * Turns the share of time that has passed into the share of the way, held at 1 from the end on.
 */
#include "engine/animation/ease.h"

#include "engine/math/scalar.h"

namespace engine {

float Eased(Ease ease, float t) {
  if (t >= 1) return 1;
  t = std::max(t, 0.f);
  const float rest = 1 - t;
  switch (ease) {
    case Ease::Immediate:
      return 1;
    case Ease::Linear:
      return t;
    case Ease::InQuad:
      return t * t;
    case Ease::Default:
    case Ease::OutQuad:
      return 1 - rest * rest;
    case Ease::InOutQuad:
      return t < 0.5f ? 2 * t * t : 1 - 2 * rest * rest;
    case Ease::OutCubic:
      return 1 - rest * rest * rest;
    case Ease::InOutSine:
      return (1 - std::cos(kPi * t)) / 2;
    case Ease::OutBack:
      // Overshoots before it settles: `t` = 0.5 gives 1 + 0.25 * 0.35 = 1.0875.
      return 1 + rest * rest * (1.7f - 2.7f * rest);
  }
  return t;
}

}  // namespace engine
