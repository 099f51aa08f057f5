/*
 * Stateless helpers that wrap, ease and step numbers; the angle functions build on `Repeat`, and
 * `SmoothDamp` keeps its speed in the caller's `velocity` between steps.
 */
#include "engine/math/scalar.h"

namespace engine {

bool Approximately(float a, float b) {
  return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)),
                                    8 * std::numeric_limits<float>::denorm_min());
}

float Repeat(float value, float length) {
  if (length == 0) return 0;
  // For a length of 360, -30 gives -30 + 360 = 330; the clamp catches what rounding pushes past an
  // end.
  return Clamp(value - std::floor(value / length) * length, 0, length);
}

float PingPong(float value, float length) {
  return length - std::abs(Repeat(value, length * 2) - length);
}

float MoveTowards(float from, float to, float maxStep) {
  return std::abs(to - from) <= maxStep ? to : from + Sign(to - from) * maxStep;
}

float SmoothStep(float from, float to, float t) {
  t = Clamp01(t);
  return LerpUnclamped(from, to, t * t * (3 - 2 * t));
}

float DeltaAngle(float from, float to) {
  // From 350 to 10, the difference -340 wraps to 20; from 10 to 350 it is 340, which becomes -20.
  const float turn = Repeat(to - from, 360);
  return turn > 180 ? turn - 360 : turn;
}

float LerpAngle(float from, float to, float t) { return from + DeltaAngle(from, to) * Clamp01(t); }

float SmoothDamp(float from, float to, float& velocity, float smoothTime, float deltaTime,
                 float maxSpeed) {
  smoothTime = std::max(0.0001f, smoothTime);
  const float omega = 2 / smoothTime;
  const float x = omega * deltaTime;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  const float offset = Clamp(from - to, -maxSpeed * smoothTime, maxSpeed * smoothTime);
  const float push = (velocity + omega * offset) * deltaTime;
  velocity = (velocity - omega * push) * decay;
  const float next = from - offset + (offset + push) * decay;
  // A step that would cross from one side of `to` to the other ends on it with no speed left, so
  // the value does not swing around its target.
  if ((to - from > 0) != (next > to)) return next;
  velocity = 0;
  return to;
}

}  // namespace engine
