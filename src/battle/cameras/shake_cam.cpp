/*
 * Turns the time since Shake into an offset on a curve that leaves the middle, passes the random
 * points and returns.
 */
#include "battle/cameras/shake_cam.h"

#include "engine/math/random.h"

void ShakeCam::Shake(float duration, float amplitude, float frequency, bool loop) {
  _duration = duration;
  _amplitude = amplitude;
  _frequency = frequency;
  _shakeLoop = loop;
  _shakeActive = true;
  _start = Time::Now();

  _count = std::max(CeilToInt(frequency), 0);
  // Only the parameter shrinks; the member keeps the full amplitude for the next round of a loop.
  for (Vector2& point : _points) {
    point = Random::Shared().InsideUnitCircle() * amplitude;
    amplitude *= _decay;
  }
}

Vector2 ShakeCam::Point(int index) const {
  return index >= 1 && index <= std::min<int>(_count, _points.size()) ? _points[index - 1]
                                                                      : Vector2(0);
}

Vector3 ShakeCam::ProcessShake() {
  if (!_shakeActive) return Vector3(0);
  const auto way = static_cast<float>((Time::Now() - _start) / _duration);
  // Three points make four stretches, so with a duration of 0.1 the shake lasts 0.4 seconds.
  if (way < _count + 1.f) {
    const int i = FloorToInt(way);
    const Vector2 from = Point(i), to = Point(i + 1);
    // Both stretches that meet at a point use the same speed there, so the path has no kinks.
    const Vector2 leaving = (to - Point(i - 1)) / 2.f, arriving = (Point(i + 2) - from) / 2.f;
    const float t = way - i;
    return {Lerp(from, to, SmoothStep(0, 1, t)) + (leaving * (1 - t) - arriving * t) * t * (1 - t),
            0};
  }
  _shakeActive = false;
  if (_shakeLoop) Shake(_duration, _amplitude, _frequency, true);
  return Vector3(0);
}
