/*
 * Places existing particle systems and starts them again for each shot, and turns model parts for
 * a set time. For the flash, SetUp comes before Play, because the tracer's lifetime and direction
 * are worked out from where the flash stands and faces.
 */
#include "battle/effects/tank_shot_effects.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankShootEffect);
REGISTER_COMPONENT(TankHitEffect);
REGISTER_COMPONENT(TankRotateEffect);

void TankShootEffect::SetUp(const SceneObject& firePivot) {
  _particles->Object().SetLocalPosition(firePivot.LocalPosition());
  _particles->Object().SetLocalRotation(firePivot.LocalRotation());
}

void TankShootEffect::SetUp(Vector3 pos, Vector3 dir) {
  SceneObject& anchor = _particles->Object();
  const float height = anchor.Position().y;
  anchor.SetPosition({pos.x, height, pos.z});
  anchor.LookAt({dir.x, height, dir.z});
}

void TankShootEffect::Play(Vector3 position, Vector3) {
  PlayTracer(position);
  _particles->Play();
}

void TankShootEffect::PlayTracer(Vector3 position) {
  if (!_trail) return;
  // The curve turns the distance to the target into a lifetime, so that the tracer ends there.
  const float seconds =
      _trailLifetimeCurve.Evaluate(glm::distance(_particles->Object().Position(), position));
  _trail->startLifetime.min.AddKey({0, seconds});
  _trail->startLifetime.max.AddKey({0, seconds});
  // The drawn barrel is higher than the shots fly, and lags behind the aim.
  const Vector3 way = position - _trail->Object().Position(),
                ahead = _particles->Object().Forward();
  constexpr float kWidestAngle = 20;
  // A target 5 degrees off the barrel's line is aimed at directly; at 60 degrees the tracer
  // follows the barrel instead.
  _trail->Object().SetRotation(LookRotation(Angle(way, ahead) < kWidestAngle ? way : ahead));
  _trail->Play();
}

void TankHitEffect::Play(Vector3 position, Vector3 direction) {
  _particles->Object().SetPosition(position + 0.2f * direction);
  _particles->Object().SetRotation(LookRotation(direction));
  _particles->Play();
}

void TankRotateEffect::play() {
  // Playing again during a spin sets the full time anew and doesn't add to it.
  for (RotateGo& part : rotateGos) part.timer = part.time;
}

void TankRotateEffect::OnFrame() {
  for (RotateGo& part : rotateGos) {
    if (part.timer <= 0 || !part.go) continue;
    part.timer -= Time::DeltaTime();
    // Multiplying on the right turns the part about its own axes: 360 degrees a second over a
    // frame of 0.02 seconds gives 7.2 degrees. Normalising keeps rounding errors from building up.
    part.go->SetLocalRotation(
        glm::normalize(part.go->LocalRotation() * Euler(part.rotate * Time::DeltaTime())));
  }
}
