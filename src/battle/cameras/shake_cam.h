#pragma once

#include <array>

#include "core/fwd.h"
#include "engine/math/vectors.h"
#include "engine/time/clock.h"

// A shake that dies away: a smooth path through random points, each nearer to the middle.
class ShakeCam {
 public:
  // `decay` is the share of its reach that each point leaves to the next.
  explicit ShakeCam(float decay = 0.1f) : _decay(decay) {}

  // `frequency` points, rounded up, `duration` seconds apart; the first within `amplitude`.
  void Shake(float duration, float amplitude, float frequency, bool loop);
  // The points that have been drawn already are still played.
  void StopShake() { _shakeLoop = false; }
  // The offset at this moment, in x and y.
  Vector3 ProcessShake();

 private:
  // The middle of the picture for the first and last points, a random point for the others.
  Vector2 Point(int index) const;

  // Later ones would be too small to be seen.
  std::array<Vector2, 12> _points{};
  int _count = 0;
  GameTime _start;
  float _decay, _duration = 0, _amplitude = 0, _frequency = 0;
  bool _shakeActive = false, _shakeLoop = false;
};
