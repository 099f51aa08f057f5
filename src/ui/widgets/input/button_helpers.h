// What a button does when it is held, or tapped twice.
#pragma once

#include "engine/canvas/controls/button.h"
#include "ui/widget.h"

// Tells a short click from a held press, which repeats faster and faster.
class ButtonExt final : public ui::Wired<Button> {
 public:
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;

  Hook<> _onClickExt, _onPressClick;
  // Until repeating begins, and between the first repeats.
  float _pressStartTime = 0.5f, _pressIntervalTime = 0.3f;

 private:
  enum class Status { Down, Up };

  void OnDisabled() override;
  void OnFrame() override;

  Status _status = Status::Up;
  float _interval = 0, _pressTimer = 0, _pressIntervalTimer = 0, speed = 0;
  bool _repeated = false;
  FIELDS_AND(Button, _onClickExt, _onPressClick, _pressStartTime, _pressIntervalTime)
};

// Clicks the button beside it again and again while it is held, each time sooner.
class RepeatedTouchPress final : public ui::Widget, public IPressHandler {
 public:
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override { Release(); }

  double _secondsBetweenActions = 1, _speedUpFactor = 1;

 private:
  void Wire(ui::Wiring& w) override;
  void OnDisabled() override { Release(); }
  void OnFrame() override;
  void Release();

  std::optional<RealTime> _lastClick;
  int _repetitions = 0;
  FIELDS(_secondsBetweenActions, _speedUpFactor)
};

// Locks the button beside it for a moment after each click, so that two quick taps count once.
class UniqueSimultaneousTouch final : public ui::Widget {
 public:
  double _secondsBetweenTouches = 0.5;

 private:
  void Wire(ui::Wiring& w) override;
  void OnFrame() override;
  void Block();

  std::optional<RealTime> _lastClick;
  FIELDS(_secondsBetweenTouches)
};

// Raises what a template has bound, when an animation or a button asks for it.
class InvokeEvent final : public ui::Widget {
 public:
  void CallEvent() { _event.Raise(); }

  Hook<> _event;
  FIELDS(_event)
};
