#pragma once

#include "data/fwd.h"
#include "ui/widget.h"

// The player's energy in the top bar. Its fill follows a change one point at a time. Below the
// maximum it also shows the time to the next point.
class GasBar final : public ui::Widget {
 public:
  // The share of the maximum that the fill heads for.
  float Energy() const { return _targetEnergy; }
  void SetEnergy(float share);
  // Lowers the fill by the mode's cost while a battle is being found; the numbers stay.
  void FakeEnergyChanged(const Def<ModeData>& mode);
  void ResetEnergy();

 private:
  void OnCreated() override;
  void OnFrame() override;
  void SyncEnergy();
  void EnergyChanged();
  void Step();
  void ShowPanel(const Ref<SceneObject>& panel);
  void ShowCountdown();

  float _targetEnergy = 0, energyFill = 0, _energyDelay = 0;
  int _shownSeconds = -1;

  float _rechargeTimePerEnergy = 0.05f;
  Ref<SceneObject> _energyPanel, _outOfEnergyPanel, _unlimitedPanel;
  Ref<Text> _timeForNextEnergy, _textEnergy;
  Ref<Image> _fill;
  FIELDS(_rechargeTimePerEnergy, _energyPanel, _outOfEnergyPanel, _unlimitedPanel,
         _timeForNextEnergy, _textEnergy, _fill)
};
