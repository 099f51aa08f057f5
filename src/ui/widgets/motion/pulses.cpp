/*
 * Keeps objects moving, scaling, turning or changing colour by working out a new value in each
 * frame. Several classes add up their own time, while `ScaleTween` reads the common clock and so
 * needs no state. `UiMoveAnim` is different: nothing moves until `StartUp` starts its routine,
 * which visits the stations in order and then ends. `UIFollow3DObject` has no clock and copies a
 * projected position.
 */
#include "ui/widgets/motion/pulses.h"

#include "engine/canvas/graphics/image.h"
#include "engine/graphics/camera.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(LerpPositionNoTransform);
REGISTER_COMPONENT(LoopLerpScale);
REGISTER_COMPONENT(ScaleTween);
REGISTER_COMPONENT(RotateLerpAnimator);
REGISTER_COMPONENT(ColorLerpAnim).Operation("SwapColors", &ColorLerpAnim::SwapColors);
REGISTER_COMPONENT(UiMoveAnim).Operation("StartUp", &UiMoveAnim::StartUp);
REGISTER_COMPONENT(UIFollow3DObject);

void LerpPositionNoTransform::OnFrame() {
  Object().SetLocalPosition(
      Lerp(_startPosition, _endPosition, _curve.Evaluate(_timer += Time::DeltaTime())));
}

void LoopLerpScale::OnFrame() {
  // A full cycle takes twice `_duration`. The shift by half of it starts the wave in the middle:
  // with a duration of 1 the share is 0.5 at first, 1 after 0.5 seconds and 0 after 1.5.
  _now = Repeat(_now + Time::DeltaTime(), 2 * _duration);
  const float share = InverseLerp(0, _duration, PingPong(_now + _duration / 2, _duration));
  (_target ? *_target : Object()).SetLocalScale(Vector3(SmoothStep(_minScale, _maxScale, share)));
}

void ScaleTween::OnFrame() {
  // The wave rises and falls once in 2 / `frequency` seconds. With the default sizes the scale
  // moves between 0.9 and 1.1.
  const float wave = PingPong(std::fmod(Time::Now().seconds * frequency, 2), 1);
  Object().SetLocalScale(Vector3(baseScale + deltaScale * (wave - 0.5f)));
}

void RotateLerpAnimator::OnFrame() {
  // Only z is replaced, so the turns about the other axes stay.
  Vector3 angles = Object().EulerAngles();
  angles.z = _curve.Evaluate(_elapsed += Time::DeltaTime()) * _angle;
  Object().SetEulerAngles(angles);
}

void ColorLerpAnim::OnFrame() {
  _time += Time::DeltaTime();
  if (Image* image = GetComponent<Image>())
    image->SetColor(Lerp(_from, _to, _curve.Evaluate(_time)));
  // Without the reset, the time runs on past the last key.
  if (!_resetWhenFinished || _time < _curve.LastTime()) return;
  _time = 0;
  // With the default curve `_to` is showing now. It becomes the new `_from`, so the next round
  // starts without a jump.
  SwapColors();
}

void UiMoveAnim::StartUp() {
  StopAll();
  Start(Travel());
}

Routine UiMoveAnim::Travel() {
  for (size_t animIndex = 0; animIndex < _moveInfos.size(); ++animIndex) {
    // A copy, since the list may change while the routine waits.
    const MoveInfo move = _moveInfos[animIndex];
    co_await Seconds{move.waitTime};
    const SceneObject* space = _parentObject ? _parentObject.Get() : Object().Parent();
    // The station is read after the wait and only once, so the object doesn't follow it if it
    // moves during the trip.
    const Vector3 station = move.endTransform->Position();
    const Vector2 from = Object().LocalPosition(),
                  to = space ? space->InverseTransformPoint(station) : station;
    for (float share = 0; share < 1; co_await NextFrame{}) {
      // A move time of 0 arrives in a single step and avoids the division.
      share = move.moveTime > 0 ? share + Time::DeltaTime() / move.moveTime : 1;
      Object().SetLocalPosition({Lerp(from, to, SmoothStep(0, 1, share)), 0});
    }
  }
}

void UIFollow3DObject::OnLateFrame() {
  const Camera* camera = Camera::Main();
  if (!_followPoint || !camera) return;
  const Vector2 pixel = camera->WorldToScreenPoint(_followPoint->Position() + _offset);
  Object().SetPosition({pixel, Object().Position().z});
}
