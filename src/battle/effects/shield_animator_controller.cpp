/*
 * Two independent animations run from OnFrame: the charge, which follows _state, and the ripple of
 * a shot, which follows its own flag. Open, Close and ReceivedShot only set the starting
 * conditions, and StepCharge and StepWave then write the material values frame by frame. OnStart
 * must have read the base values from the materials before a ripple may begin.
 */
#include "battle/effects/shield_animator_controller.h"

#include "battle/tank/tank_controller.h"
#include "engine/audio/audio_source.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ShieldAnimatorController);

void ShieldAnimatorController::OnStart() {
  Material &shield = _shieldRenderer->OwnMaterial(), &halo = _haloRenderer->OwnMaterial();
  _shieldBase = shield.GetFloat("_Base");
  shield.SetFloat("_shotWave", 0);
  shield.SetFloat("_Charge", 1);
  shield.SetVector("_HitCenter", Vector4(0));
  // Read before the next line sets it to zero, since StepCharge scales the halo by this value.
  _haloTargetBrightness = halo.GetFloat("_Brightness");
  halo.SetFloat("_Brightness", 0);
  _prepared = true;
}

// The charge isn't reset, so opening during a discharge goes on from where it stands: from 0.4,
// with a charging time of 1, it takes another 0.6 seconds.
void ShieldAnimatorController::Open(Vector3 size) {
  _state = ShieldAnimatorState::Charging;
  const float across = std::max(size.x, size.z);
  Object().SetLocalScale({across, size.y, across});
  SetRenderersVisible(true);
  PlaySound(1);
}

void ShieldAnimatorController::Close() {
  _state = ShieldAnimatorState::Discharging;
  PlaySound(1);
}

void ShieldAnimatorController::ReceivedShot(const TankController& who, TankArea) {
  if (!_prepared) return;
  const Vector3 here = Object().Position();
  // The point half the bubble's width from its centre, towards the shooter: with an x scale of 6
  // and a shooter 10 away along x, it lies 3 along x.
  const Vector3 center =
      here + Normalized(who.Position() - here) * (0.5f * Object().LocalScale().x);
  Material& shield = _shieldRenderer->OwnMaterial();
  shield.SetFloat("_shotWave", 0);
  shield.SetVector("_HitCenter", {center, 0});
  _shotWaveProgress = 0;
  _isShotWavePropagating = true;
  if (_state != ShieldAnimatorState::Off) PlaySound(0);
}

void ShieldAnimatorController::SetRenderersVisible(bool visible) {
  _shieldRenderer->SetEnabled(visible);
  _haloRenderer->SetEnabled(visible);
}

void ShieldAnimatorController::SetColor(Color color) {
  _shieldRenderer->OwnMaterial().SetColor(color);
  _haloRenderer->OwnMaterial().SetColor(color);
}

// A hidden bubble doesn't run, and would discharge only in the tank's next life.
void ShieldAnimatorController::DestroyWhenOff() {
  _abandoned = true;
  if (!ActiveInHierarchy()) Object().Destroy();
}

void ShieldAnimatorController::OnFrame() {
  if (_isShotWavePropagating) StepWave();
  if (_state == ShieldAnimatorState::Charging || _state == ShieldAnimatorState::Discharging)
    StepCharge();
  // Checked after StepCharge, so a discharge that ends in this frame removes the object in the
  // same frame.
  if (_abandoned && _state == ShieldAnimatorState::Off) Object().Destroy();
}

// The fifth root makes the ripple start fast: at progress 0.03 it has already covered half its
// range. Meanwhile _Base falls from six times its normal value back to that value.
void ShieldAnimatorController::StepWave() {
  Material& shield = _shieldRenderer->OwnMaterial();
  // Without the limit, the last step would overshoot and leave _Base below its normal value.
  const float progress = std::min(_shotWaveProgress, 1.f);
  _isShotWavePropagating = progress < 1;
  shield.SetFloat("_shotWave", progress < 1 ? std::pow(progress, 0.2f) * _shotWaveRange : 0);
  shield.SetFloat("_Base", _shieldBase + 5 * _shieldBase * (1 - progress));
  _shotWaveProgress += Time::DeltaTime() / _timeToPropagateWave;
}

void ShieldAnimatorController::StepCharge() {
  const bool charging = _state == ShieldAnimatorState::Charging;
  // The clamp makes the exact comparisons with 1 and 0 below work, and the end value is drawn
  // before the state changes. At a charge of 0.5, both squares give 0.25.
  const float charge = _chargeProgress = Clamp01(_chargeProgress);
  _shieldRenderer->OwnMaterial().SetFloat("_Charge", (1 - charge) * (1 - charge));
  _haloRenderer->OwnMaterial().SetFloat("_Brightness", _haloTargetBrightness * charge * charge);
  if (charging && charge == 1) {
    _state = ShieldAnimatorState::Charged;
  } else if (!charging && charge == 0) {
    _state = ShieldAnimatorState::Off;
    SetRenderersVisible(false);
  } else {
    _chargeProgress += Time::DeltaTime() / (charging ? _timeToCharge : -_timeToDischarge);
  }
}

void ShieldAnimatorController::PlaySound(size_t index) const {
  for (const auto& component : Object().Components()) {
    auto* source = dynamic_cast<AudioSource*>(component.get());
    // The index counts down only at audio sources, and a disabled one still takes its place in the
    // count. After the match it wraps round to a huge number, so no second source plays.
    if (source && index-- == 0 && source->IsActiveAndEnabled()) source->Play();
  }
}
