/*
 * Runs two timed effects as routines: overlays that blink between two colours, and an object that
 * slides from one place to another and then disappears. TankPartHighlight and PaintEffect each
 * hold the handle of one routine and stop it before they start the next, so a newer call replaces
 * the older. The controller keeps only the colours and the curve, and looks up the overlays among
 * its children at each call.
 */
#include "garage/display/part_highlights.h"

#include "engine/base/enum_names.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankPartHighlight);
REGISTER_COMPONENT(PartHightlightController);
REGISTER_COMPONENT(PaintEffect);

void TankPartHighlight::Blink(Color from, Color to, Curve curve, float time) {
  Stop();
  _pulse = Start(Pulse(from, to, std::move(curve), time));
}

void TankPartHighlight::Stop() {
  _pulse.Stop();
  SetVeils(false);
}

void TankPartHighlight::SetVeils(bool shown, Color color) {
  for (Renderer* veil : Object().GetComponentsInChildren<Renderer>()) {
    veil->SetEnabled(shown);
    if (shown) veil->OwnMaterial().SetColor(color);
  }
}

Routine TankPartHighlight::Pulse(Color from, Color to, Curve curve, float time) {
  // With the controller's default curve a cycle lasts 1.4 seconds, so 1.5 seconds in, the curve is
  // read at 0.1 again. The floor of 0.1 keeps fmod from a zero divisor.
  const float cycle = std::max(curve.LastTime(), 0.1f);
  for (float elapsed = 0; elapsed < time; elapsed += Time::DeltaTime()) {
    SetVeils(true, Lerp(from, to, curve.Evaluate(std::fmod(elapsed, cycle))));
    co_await EndOfFrame{};
  }
  SetVeils(false);
}

void PartHightlightController::HideAll() {
  for (auto* part : Object().GetComponentsInChildren<TankPartHighlight>()) part->Stop();
}

void PartHightlightController::HighlightAll(float time) {
  for (auto* part : Object().GetComponentsInChildren<TankPartHighlight>())
    part->Blink(_from, _to, _blinkCurve, time);
}

void PartHightlightController::HightlightPart(TankPartName partName, float time) {
  HideAll();
  const SceneObject* part = Object().Find(EnumName(partName));
  auto* highlight = part ? part->GetComponent<TankPartHighlight>() : nullptr;
  if (highlight) highlight->Blink(_from, _to, _blinkCurve, time);
}

void PaintEffect::SetTargetProjectorState(bool state) {
  for (Renderer* light : _target
                             ? _target->GetComponentsInChildren<Renderer>(Search::IncludeInactive)
                             : std::vector<Renderer*>()) {
    light->SetEnabled(state);
  }
}

void PaintEffect::PlayAnim(float seconds) {
  _run.Stop();
  _run = Start(Animate(seconds));
}

Routine PaintEffect::Animate(float seconds) {
  if (!_target) co_return;
  _target->SetActive(true);
  for (float time = 0; time <= seconds; time += Time::DeltaTime()) {
    // A duration of zero would give 0 / 0 here; it counts as the end of the slide instead.
    const float share = _slideCurve.Evaluate(seconds > 0 ? time / seconds : 1);
    _target->SetLocalPosition(Lerp(_from, _to, share));
    co_await EndOfFrame{};
  }
  _target->SetActive(false);
  if (_completeAction) std::exchange(_completeAction, nullptr)();
}
