/*
 * Adds holding, repeating and locking to buttons. One class is a button itself and times the press
 * frame by frame; two others sit beside a button and make it non-interactable while they are at
 * work. Those two keep the time of the last click, and its presence also marks that the button is
 * theirs to release.
 */
#include "ui/widgets/input/button_helpers.h"

#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ButtonExt);
REGISTER_COMPONENT(RepeatedTouchPress);
REGISTER_COMPONENT(UniqueSimultaneousTouch);
REGISTER_COMPONENT(InvokeEvent).Operation("CallEvent", &InvokeEvent::CallEvent);

namespace {

void SetInteractable(const Component& beside, bool interactable) {
  if (Button* button = beside.GetComponent<Button>()) button->SetInteractable(interactable);
}

}  // namespace

void ButtonExt::OnPointerDown(const PointerEvent& event) {
  Button::OnPointerDown(event);
  if (!AcceptsInput()) return;
  _status = Status::Down;
  _interval = _pressIntervalTime;
  _pressTimer = _pressIntervalTimer = 0;
  _repeated = false;
}

void ButtonExt::OnPointerUp(const PointerEvent& event) {
  Button::OnPointerUp(event);
  _status = Status::Up;
}

void ButtonExt::OnPointerClick(const PointerEvent& event) {
  Button::OnPointerClick(event);
  // The timer alone does not tell: a repeat sets it back to exactly `_pressStartTime`, which would
  // pass as a short click, hence `_repeated`.
  if (AcceptsInput() && !_repeated && _pressTimer <= _pressStartTime) _onClickExt.Raise();
}

void ButtonExt::OnDisabled() {
  Button::OnDisabled();
  _status = Status::Up;
}

void ButtonExt::OnFrame() {
  constexpr float kSpeedingUpFor = 4, kShortestInterval = 0.09f, kSmoothTime = 2;
  if (_status == Status::Up || !Interactable()) {
    _interval = _pressIntervalTime;
    _pressTimer = _pressIntervalTimer = 0;
    return;
  }
  _pressTimer += Time::DeltaTime();
  if ((_pressIntervalTimer += Time::DeltaTime()) <= kSpeedingUpFor) {
    // For the first four seconds of a press the interval glides from `_pressIntervalTime` towards
    // 0.09 seconds, and then it stays where it is.
    _interval = SmoothDamp(_interval, kShortestInterval, speed, kSmoothTime, Time::DeltaTime());
  }
  if (_pressTimer <= _pressStartTime || _interval > _pressTimer - _pressStartTime) return;
  // Goes back to the threshold and not to zero, so the next repeat waits for the interval alone.
  // With 0.5 and 0.3 the first one comes a little before 0.8 seconds, as the interval is already
  // shrinking.
  _pressTimer = _pressStartTime;
  _repeated = true;
  _onPressClick.Raise();
}

void RepeatedTouchPress::Wire(ui::Wiring& w) { w.Needs<Button>(); }

void RepeatedTouchPress::OnPointerDown(const PointerEvent&) {
  const Button* button = GetComponent<Button>();
  if (_lastClick || !button || !button->AcceptsInput()) return;
  // Has to follow the check of AcceptsInput above. While the button is held, its clicks come from
  // OnFrame.
  SetInteractable(*this, false);
  _lastClick = Time::Real();
}

void RepeatedTouchPress::Release() {
  // Runs on disabling and on any release of the pointer, so it unlocks the button just when this
  // component had locked it.
  if (std::exchange(_lastClick, std::nullopt)) SetInteractable(*this, true);
  _repetitions = 0;
}

void RepeatedTouchPress::OnFrame() {
  if (!_lastClick ||
      Time::Real() - *_lastClick <= _secondsBetweenActions / std::pow(_speedUpFactor, _repetitions))
    return;
  _lastClick = Time::Real();
  ++_repetitions;
  if (Button* button = GetComponent<Button>()) button->Clicked.Raise();
}

void UniqueSimultaneousTouch::Wire(ui::Wiring& w) { w.OwnClick(&UniqueSimultaneousTouch::Block); }

void UniqueSimultaneousTouch::Block() {
  // A click during the lock does not prolong it.
  if (_lastClick) return;
  SetInteractable(*this, false);
  _lastClick = Time::Real();
}

void UniqueSimultaneousTouch::OnFrame() {
  if (!_lastClick || Time::Real() - *_lastClick <= _secondsBetweenTouches) return;
  _lastClick.reset();
  SetInteractable(*this, true);
}
