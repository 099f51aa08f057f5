#pragma once

#include "ui/widget.h"

class NumberCounter;
class SlotStateView;

// Floats in the hall over the place of a slot of the troop. Over a tank it shows the tank's name
// and the news of its upgrades, over an empty place how the slot stands. A finished slot also
// brings up its claim.
class TankStatusBar final : public ui::Widget {
 public:
  // The troop editor has its own buttons for a usable slot, so nothing floats over its empty place.
  void Show(bool inEditor = false);
  // Points out that the last slot can be built.
  void UpdateAlertState();

  // The tank's power, which the tutorial counts up. It takes the place of the rest.
  void SetPowerUpPanelState(bool state);
  void SetPowerUpText(int power, bool play);
  void FadeOut();

  int TankIndex = 0;  // The slot.
  Event<> Built;      // Its building has just ended.
  Ref<Button> _lockButton;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void ShowNews();

  Ref<SceneObject> _followPoint;

  // Above the ground, in metres: over a tank, and over an empty place.
  Vector3 _offset{0, 2.35f, 0}, _emptyOffset{0, 1.6f, 0};
  Ref<SceneObject> _target, _customizeCoutent, _lockPanel, _alert;
  Ref<CanvasGroup> _powerUpPanel;
  Ref<SceneObject> _arrived, _affordable, _running;
  Ref<Text> _name, _tier;
  Ref<SlotStateView> _state;
  Ref<NumberCounter> _powerText;
  FIELDS(_lockButton, _offset, _emptyOffset, _target, _customizeCoutent, _lockPanel, _alert,
         _powerUpPanel, _arrived, _affordable, _running, _name, _tier, _state, _powerText)
};
