#pragma once

#include "battle/tank/hit.h"
#include "engine/math/color.h"
#include "engine/world/component.h"

namespace engine {
class Renderer;
}  // namespace engine

// A shield's bubble: it charges up, ripples where shots land, discharges and hides. Of the audio
// sources on its object the first is the hit's, and the second sounds at opening and closing.
class ShieldAnimatorController final : public Component {
 public:
  enum class ShieldAnimatorState { Off, Charging, Charged, Discharging };

  // The bubble is round, and as wide as the larger of x and z.
  void Open(Vector3 size);
  void Close();
  void ReceivedShot(const TankController& who, TankArea area);
  void SetRenderersVisible(bool visible);
  // Tints bubble and halo.
  void SetColor(Color color);
  // For a bubble that nobody will open again: its object goes once it has discharged.
  void DestroyWhenOff();

  ShieldAnimatorState State() const { return _state; }

 private:
  void OnStart() override;
  void OnFrame() override;

  void StepWave();
  void StepCharge();
  void PlaySound(size_t index) const;

  Ref<Renderer> _shieldRenderer, _haloRenderer;
  float _timeToCharge = 1, _timeToDischarge = 0.5f;
  float _shotWaveRange = 1, _timeToPropagateWave = 0.5f;

  ShieldAnimatorState _state = ShieldAnimatorState::Off;
  float _shieldBase = 0, _haloTargetBrightness = 0;
  float _chargeProgress = 0, _shotWaveProgress = 0;
  bool _prepared = false, _isShotWavePropagating = false, _abandoned = false;
  FIELDS(_shieldRenderer, _haloRenderer, _timeToCharge, _timeToDischarge, _shotWaveRange,
         _timeToPropagateWave)
};
