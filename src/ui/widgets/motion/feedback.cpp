/*
 * Gives short visual answers and switches parts of the interface on and off. The flash advances by
 * itself in each frame, once `Flash` has reset its time, while the image reveal and the timed
 * hiding hand their work to tweens and to a delayed call when they are enabled. The others act at
 * once when they are called or started, and the snow controller also shares a counter among its
 * instances.
 */
#include "ui/widgets/motion/feedback.h"

#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(FlashFeedback).Operation("Flash", &FlashFeedback::Flash);
REGISTER_COMPONENT(ImageFillAnimatorEffect);
REGISTER_COMPONENT(TemporaryActivation);
REGISTER_COMPONENT(Toogler).Operation("Toogle", &Toogler::Toogle);
REGISTER_COMPONENT(ChildrenAlphaModifier);
REGISTER_COMPONENT(SnowController);

void FlashFeedback::Wire(ui::Wiring& w) { w.Needs<Image>(); }

void FlashFeedback::OnCreated() {
  _image = GetComponent<Image>();
  FlashEnd();
}

void FlashFeedback::Flash() {
  if (!_image) return;
  _running = true;
  _currentTime = 0;
  _image->SetEnabled(true);
}

void FlashFeedback::FlashEnd() {
  _running = false;
  if (_image) _image->SetEnabled(false);
}

void FlashFeedback::OnFrame() {
  if (!_running) return;
  const float share = _time > 0 ? _currentTime / _time : 1;
  _image->SetAlpha(_fadeCurve.Evaluate(share));
  // The end is checked after the alpha is set, so the last point of the curve is still applied.
  // The time is added last, so the first frame after `Flash` shows the start of the curve.
  if (share >= 1) FlashEnd();
  _currentTime += Time::DeltaTime();
}

void ImageFillAnimatorEffect::OnEnabled() {
  // Tweens left from an earlier enabling would go on writing the same alpha and fill.
  KillTweens(*_image);
  float delay = waitTime;
  if (_type != Type::ImageFill) {
    _image->SetAlpha(0);
    TweenAlpha(*_image, 1, doFadeDuration, {.delay = delay});
    // The fill waits for the fade: with the default times the image fades from 0 to 0.3 seconds
    // and fills from 0.3 to 1.3.
    delay += doFadeDuration;
  }
  if (_type != Type::ImageAlpha) {
    _image->SetFillAmount(0);
    TweenFill(*_image, 1, doFillAmountDuration, {.delay = delay});
  }
}

void TemporaryActivation::OnEnabled() {
  Invoke("Deactivate", _duration, [this] { SetActive(false); });
}

void Toogler::Toogle() {
  for (auto [button, label] :
       {std::pair(_toogleButtonA, _labelA), std::pair(_toogleButtonB, _labelB)}) {
    // Each button is flipped by itself, so exactly one is on afterwards only if they began in
    // opposite states.
    button->SetActive(!button->ActiveSelf());
    label->SetAlpha(button->ActiveInHierarchy() ? 1 : 0.5f);
  }
}

void ChildrenAlphaModifier::Modify(SceneObject& object, float alpha) {
  if (std::ranges::count(_skipObjects, &object, &Link<SceneObject>::Get) > 0) return;
  if (Image* image = object.GetComponent<Image>()) image->SetAlpha(alpha);
  if (Text* label = object.GetComponent<Text>()) label->SetAlpha(alpha);
  for (SceneObject* child : object.Children()) Modify(*child, alpha);
}

void SnowController::OnStart() {
  struct Started {
    int counter = 0;
  };
  // The first instance gets 0. With three children the fourth gets 3, which matches no index, so
  // all are hidden.
  const int shown = Service<Started>().counter++;
  for (int i = 0; i < Object().ChildCount(); ++i) Object().Child(i).SetActive(i == shown);
}
