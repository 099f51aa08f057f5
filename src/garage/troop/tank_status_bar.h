#pragma once

#include "ui/widget.h"

class NumberCounter;

// Tells in the garage how a slot of the troop stands that has no tank: what opens it, how long it
// is still being built, or that it can be claimed. A finished slot also brings up its claim.
class TankStatusBar final : public ui::Widget {
 public:
  void Show(int slot);
  // A slot with a tank hides all but the tank's power.
  void ShowLockPanel(bool shown) { _lockPanel->SetActive(shown); }
  // Points out that the last slot can be built.
  void UpdateAlertState();

  // The tank's power above the slot, which the tutorial counts up.
  void SetPowerUpPanelState(bool state);
  void SetPowerUpText(int power, bool play);
  void FadeOut();

 private:
  void Wire(Wiring& w) override;

  int _slot = 0;

  Ref<SceneObject> _lockPanel, _alert, _powerUpPanel;
  Ref<Image> _icon;
  Ref<Text> _stateText, _detail, _time;
  Ref<NumberCounter> _powerText;
  FIELDS(_lockPanel, _alert, _powerUpPanel, _icon, _stateText, _detail, _time, _powerText)
};
