/*
 * Small independent components that move, scale, time or place effects. Each works from its own
 * fields in the engine's callbacks, except EffectPulse, whose Show is given the time to display.
 */
#include "battle/effects/effect_behaviours.h"

#include "battle/effects/effects.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(AutoDestroySelf);
REGISTER_COMPONENT(FollowDetachedParent);
REGISTER_COMPONENT(FollowTargetPosition);
REGISTER_COMPONENT(EffectPulse);
REGISTER_COMPONENT(ShrinksNearCamera);
REGISTER_COMPONENT(EffectPlace);

void AutoDestroySelf::OnEnabled() {
  Invoke("DestroySelf", _delay, [this] { Object().Destroy(); });
}

void FollowDetachedParent::OnStart() {
  // Remembered before the object is detached, since OnFrame still follows it. Once the parent is
  // gone, the effect stays where it is.
  parent = Object().Parent();
  Object().SetParent(nullptr, Keep::World);
}

void FollowDetachedParent::OnFrame() {
  if (!parent) return;
  Object().SetPosition(parent->Position());
  Object().SetEulerAngles(parent->EulerAngles() + Vector3(90, 0, 0));
}

void FollowTargetPosition::OnFrame() {
  if (_target) Object().SetLocalPosition(_target->LocalPosition());
}

void EffectPulse::Show(float time) {
  _time = time;
  // When looping with a duration of 2, a time of 5 gives 2.5, which wraps to 0.5.
  const float share = _loop ? Repeat(_time / _duration, 1) : _time / _duration;
  Object().SetLocalScale(_fullScale * _scale.Evaluate(share));
  if (_spin != 0) Object().SetLocalEulerAngles({0, _spin * _time, 0});
  if (auto* mesh = GetComponent<Renderer>())
    mesh->OwnMaterial().SetFloat("_Brightness", std::max(_brightness.Evaluate(share), 0.f));
}

void ShrinksNearCamera::OnLateFrame() {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  // Height is left out. With `_goneAt` 2 and `_wholeAt` 6, a distance of 4 gives half the full
  // size.
  const Vector3 away = (camera->Object().Position() - Object().Position()) * Vector3(1, 0, 1);
  Object().SetLocalScale(_fullScale *
                         SmoothStep(0, 1, InverseLerp(_goneAt, _wholeAt, glm::length(away))));
}

void EffectPlace::OnCreated() {
  // Attached once and carried along; an effect left behind is instead played anew at each
  // enabling.
  if (!_leftBehind) Effects::Attach(_effect, Object());
}

void EffectPlace::OnEnabled() {
  if (_leftBehind) Effects::Play(_effect, Object().Position());
}
