/*
 * Each frame turns the running phase into one alpha and applies it to the picture or to the
 * collected renderers. Enabling restarts the time, a finished fade-in hands over to the loop if
 * that is enabled, and a fade-out ends by hiding or destroying the object. Frames change nothing
 * until the start has collected the renderers.
 */
#include "tutorial/onboarding/alpha_animator.h"

#include "engine/canvas/graphics/image.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(AlphaAnimator)
    .Operation("Disable", &AlphaAnimator::Disable)
    .Operation("Destroy", &AlphaAnimator::Destroy);

void AlphaAnimator::OnEnabled() {
  image = GetComponent<Image>();
  _currentState = _onEnable.enable ? kEnable : _onLoop.enable ? kLoop : kIdle;
  _time = 0;
  OnFrame();
}

void AlphaAnimator::OnStart() {
  GetRenderers();
  if (!_onEnable.enable) _currentState = kLoop;
}

void AlphaAnimator::GetRenderers() {
  renderers.clear();
  alphaBkps.clear();
  for (Renderer* each : Object().GetComponentsInChildren<Renderer>(Search::IncludeInactive)) {
    if (!each->SharedMaterial()->HasProperty(shaderColorParamName)) continue;
    renderers.emplace_back(each);
    // SetAlpha multiplies this value: 0.5 here and a step of 0.5 give 0.25, and a step of 1 brings
    // it back. Both lists must grow together, since they share the index.
    alphaBkps.push_back(each->SharedMaterial()->GetColor(shaderColorParamName).a);
  }
  _collected = true;
}

void AlphaAnimator::OnFrame() {
  if (_collected) SetAlpha(Step());
}

float AlphaAnimator::Step() {
  const float seconds = Time::DeltaTime();
  if (_currentState == kDisable) {
    const float alpha = _onDisable.Alpha(_time);
    _time += _onDisable.speed * seconds;
    if (_time > 1) End();
    return alpha;
  }
  if (_currentState == kLoop) {
    const float alpha = _onLoop.Alpha(_time);
    _time += _onLoop.speed * seconds;
    // Past one end the time jumps to the other: 1.02 becomes 0, and with a negative speed -0.02
    // becomes 1.
    if (_time > 1) _time = 0;
    if (_time < 0) _time = 1;
    return alpha;
  }
  if (_currentState != kEnable) return 1;
  const float alpha = _onEnable.Alpha(_time);
  // This frame still shows the end of the fade-in; the loop starts at 0 on the next. Without a
  // loop the time runs on, and the clamp in Alpha holds the last value.
  if (_time > 1 && _onLoop.enable) {
    _currentState = kLoop;
    _time = 0;
  } else {
    _time += _onEnable.speed * seconds;
  }
  return alpha;
}

void AlphaAnimator::SetAlpha(float alpha) {
  if (noRenderer) {
    if (image) image->SetAlpha(alpha);
    return;
  }
  for (size_t i = 0; i < renderers.size(); ++i) {
    if (!renderers[i]) continue;
    Material& material = renderers[i]->OwnMaterial();
    material.SetColor(shaderColorParamName,
                      material.GetColor(shaderColorParamName).WithAlpha(alphaBkps[i] * alpha));
  }
}

void AlphaAnimator::OnDisabled() {
  _currentState = kEnable;
  _time = 0;
  SetAlpha(1);
}

void AlphaAnimator::FadeOut(bool destroy) {
  toDestroy = destroy;
  // Without a fade-out the end comes within this call.
  if (!_onDisable.enable) return End();
  _currentState = kDisable;
  _time = 0;
}

void AlphaAnimator::End() { toDestroy ? Object().Destroy() : SetActive(false); }
