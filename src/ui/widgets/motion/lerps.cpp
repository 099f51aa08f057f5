/*
 * Runs timed motions that differ only in what a step does. Each start method passes a function to
 * `Run`, which ends the motion in progress and lets `Steps` call the function once a frame with
 * the share of `_time` that has passed. When the time is over, `Steps` raises the hook and then
 * calls `OnFinished`, through which one class starts again and another disables itself.
 */
#include "ui/widgets/motion/lerps.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(LerpPosition).Operation("StartLerp", &LerpPosition::StartLerp);
REGISTER_COMPONENT(LerpPositionAndScale).Operation("StartLerp", &LerpPositionAndScale::StartLerp);
REGISTER_COMPONENT(LerpScale).Operation("StartLerp", &LerpScale::StartLerp);
REGISTER_COMPONENT(ScaleLerpAnim).Operation("StartLerp", &ScaleLerpAnim::StartLerp);
REGISTER_COMPONENT(FadeInOnEnable)
    .Operation("FadeIn", &FadeInOnEnable::FadeIn)
    .Operation("FadeOut", &FadeInOnEnable::FadeOut);
REGISTER_COMPONENT(OutlineBlink);

void TimedMotion::Run(std::function<void(float)> step) {
  StopAll();
  Start(Steps(std::move(step)));
}

// Takes the function by value, since the routine outlives the call that started it.
Routine TimedMotion::Steps(std::function<void(float)> step) {
  float elapsed = 0;
  do {
    // Time is added before the step, so the progress never starts at 0 and may pass 1: with a
    // `_time` of 1 and frames of 0.3 it is 0.3, 0.6, 0.9 and 1.2. A `_time` of 0 still gives one
    // step, at 1.
    elapsed += Time::DeltaTime();
    step(_time > 0 ? elapsed / _time : 1);
    co_await NextFrame{};
  } while (elapsed < _time);
  _OnFinish.Raise();
  OnFinished();
}

void LerpPosition::StartLerp() {
  Run([this, from = _from->Position(), to = _to->Position()](float t) {
    OwnOr(_target).SetPosition(Lerp(from, to, _curve.Evaluate(t)));
  });
}

void LerpPositionAndScale::StartLerp() {
  Run([this, from = _positionFrom->Position(), to = _positionTo->Position()](float t) {
    OwnOr(_target).SetLocalScale(Lerp(_scaleFrom, _scaleTo, _scaleCurve.Evaluate(t)));
    OwnOr(_target).SetPosition(Lerp(from, to, _positionCurve.Evaluate(t)));
  });
}

void LerpScale::OnStart() {
  if (_lerpOnStart) StartLerp();
}

void LerpScale::StartLerp() {
  Run([this](float t) {
    OwnOr(_target).SetLocalScale(Lerp(_scaleFrom, _scaleTo, _scaleCurve.Evaluate(t)));
  });
}

void ScaleLerpAnim::OnEnabled() {
  StopAll();
  if (_autoStart) StartLerp();
}

void ScaleLerpAnim::OnFinished() {
  // The hook has been raised just before and may have hidden the object, which ends the loop.
  if (_loop && ActiveInHierarchy()) StartLerp();
}

void ScaleLerpAnim::StartLerp() {
  Run([this](float t) { Object().SetLocalScale(Lerp(_from, _to, _curve.Evaluate(t))); });
}

void FadeInOnEnable::OnEnabled() {
  // The full colour is read only while nothing has been assigned or found. On a later enabling the
  // image might still be half faded, and that would be taken for the original.
  if (!_image && !_group) {
    _image = GetComponent<Image>();
    _group = GetComponent<CanvasGroup>();
    if (_image) _original = _image->GetColor();
    // With both an image and a group, the group's alpha counts for both.
    if (_group) _original.a = _group->Alpha();
  }
  // Hides it right away, without relying on when the first step comes.
  Show(0);
  FadeIn();
}

void FadeInOnEnable::Fade(float from, float to) {
  Run([=, this](float t) { Show(Lerp(from, to, _curve.Evaluate(t))); });
}

void FadeInOnEnable::Show(float share) {
  const Color color = Lerp(Color::Clear(), _original, share);
  if (_group) _group->SetAlpha(color.a);
  if (_image) _image->SetColor(color);
}

void OutlineBlink::OnEnabled() {
  _outline->SetEnabled(true);
  // `_time` has to be set before `Run`, and it makes `t * _blinkingTime` below the seconds since
  // the start.
  _time = _blinkingTime;
  Run([this](float t) {
    // The absolute value gives two swells in each cycle: at 1 Hz the outline is widest after 0.25
    // and 0.75 seconds.
    const float swell = std::abs(std::sin(t * _blinkingTime * _blinkFrequencyHz * 2 * kPi));
    _outline->SetEffectDistance(Vector2(1, -1) *
                                Lerp(_minEffectDistance, _maxEffectDistance, swell));
  });
}
