#pragma once

#include "battle/visual/tank_client_visual.h"
#include "core/audio/audio_clip_info.h"
#include "engine/animation/curve.h"

// One tank's sounds: the loops of engine, tracks and turret, which follow its movement, and its
// shots, hits and end. It stands beside the drawn visual, or is given its tank by a template.
class TankAudio final : public Component, public ITankListener {
 public:
  using Clip = Framework::AudioClipInfo;

  // Also binds the handlers below to the tank's events.
  void ListenTo(TankController& tank) override;

  void OnFire() { OnFireWithAmmo(nullptr); }
  void OnExplode();
  void OnHit(Vector3 point, Vector3 normal);
  // These prefer the ammunition's own clips to the tank's.
  void OnFireWithAmmo(const Def<AmmoData>& ammo);
  void OnHitWithAmmo(const Def<AmmoData>& ammo, Vector3 point, Vector3 normal);

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnPhysics() override;
  void OnFrame() override;

  void OnHitReceived(const Def<AmmoData>& ammo, Vector3 point, Vector3 normal);
  void PlayAt(const Clip& clip, Vector3 position);

  Clip _movingClip, _tracksClip, _turretClip, _fireClip, _hitClip, _explodeClip;
  // Curves over the tank's speed, for the volume of the tracks and the pitch of the engine.
  Curve _accelerationVolumeCurve, _desacelerationVolumeCurve, _accelerationPitchCurve,
      _desacelerationPitchCurve;
  Link<TankController> _tankController;

  Ref<AudioSource> _movingSource, _tracksSource, _turretSource;
  float _currentVelocity = 0, _turretYaw = 0, _turretSpeed = 0;
  bool _accelerating = false;
  std::optional<GameTime> _lastShot;
  FIELDS(_movingClip, _tracksClip, _turretClip, _fireClip, _hitClip, _explodeClip,
         _accelerationVolumeCurve, _desacelerationVolumeCurve, _accelerationPitchCurve,
         _desacelerationPitchCurve, _tankController)
};
