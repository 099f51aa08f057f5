/*
 * Turns one tank's movement and events into sound. `OnPhysics` measures speed, acceleration and
 * the turret's turning rate, and `OnFrame` makes pitch and volume of the loops from them. Shots,
 * hits and explosions arrive through the handlers bound in `ListenTo` and go by way of `PlayAt` to
 * the shared `Voices`. Until a tank is set, the loops stay silent.
 */
#include "battle/audio/tank_audio.h"

#include "battle/audio/voices.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankAudio)
    .Operation("OnFire", &TankAudio::OnFire)
    .Operation("OnExplode", &TankAudio::OnExplode);

using namespace Framework::AudioSourceExtensions;

namespace {

// When too many sound at once, shots and hits go first.
constexpr int kLoopPriority = 160;

// The result refers into `clips` or to `fallback`, so both must outlive its use.
const TankAudio::Clip& AnyOf(const std::vector<TankAudio::Clip>& clips,
                             const TankAudio::Clip& fallback) {
  return clips.empty() ? fallback
                       : clips[Random::Shared().Range(0, static_cast<int>(clips.size()))];
}

AudioSource& AddLoop(SceneObject& object, const TankAudio::Clip& clip) {
  AudioSource& source = CreateAudioSource(object, clip, true);
  source.priority = kLoopPriority;
  source.maxDistance = 70;
  return source;
}

}  // namespace

void TankAudio::ListenTo(TankController& tank) {
  _tankController = &tank;
  tank.Fired().Bind(this, &TankAudio::OnFireWithAmmo);
  tank.HitEvent().Bind(this, &TankAudio::OnHitWithAmmo);
  tank.HitReceivedEvent().Bind(this, &TankAudio::OnHitReceived);
  tank.ExplodeEvent().Bind(this, &TankAudio::OnExplode);
}

void TankAudio::OnCreated() {
  Service<Voices>().Prepare();
  // Loaded now, or the first shot and the first kill would stutter.
  for (const Clip* clip : {&_fireClip, &_hitClip, &_explodeClip}) clip->Clip().Get();
  _movingSource = &AddLoop(Object(), _movingClip);
  _tracksSource = &AddLoop(Object(), _tracksClip);
  _turretSource = &AddLoop(Object(), _turretClip);
  // The turret's volume moves gradually from its last value, so it needs a silent start.
  _tracksSource->volume = _turretSource->volume = 0;
}

// The speed is compared with 0 in the next step, so a tank that is already moving then counts as
// accelerating.
void TankAudio::OnEnabled() { _currentVelocity = _turretSpeed = 0; }

// `OnFrame` also calls this in each frame in which the tank is dead or absent, so it must bear
// repetition.
void TankAudio::OnDisabled() {
  for (const Ref<AudioSource>& loop : {_movingSource, _tracksSource, _turretSource}) {
    if (loop) loop->Pause();
  }
}

void TankAudio::OnPhysics() {
  if (!_tankController) return;
  const float speed = std::abs(_tankController->Velocity());
  // `exchange` stores the new speed and yields the old one: 8 after 6 is accelerating, while 8
  // after 8 is not, so a steady speed uses the deceleration curves.
  _accelerating = speed > std::exchange(_currentVelocity, speed);
  const float yaw = _tankController->Motion().turretRotation;
  // `DeltaAngle` takes the short way round: from 350 to 10 is 20, not 340. Dividing by the step
  // gives a rate per second.
  _turretSpeed = std::abs(DeltaAngle(std::exchange(_turretYaw, yaw), yaw)) / Clock::kPhysicsStep;
}

void TankAudio::OnFrame() {
  constexpr float kLoudestTurret = 60, kTurretFade = 6;
  if (!_tankController || _tankController->IsDead()) return OnDisabled();
  for (const Ref<AudioSource>& loop : {_movingSource, _tracksSource, _turretSource}) {
    // This also brings back loops that were paused while the tank was dead or the component
    // disabled.
    if (loop->clip && !loop->IsPlaying()) loop->Play();
  }
  _movingSource->pitch = (_accelerating ? _accelerationPitchCurve : _desacelerationPitchCurve)
                             .Evaluate(_currentVelocity);
  _tracksSource->volume = (_accelerating ? _accelerationVolumeCurve : _desacelerationVolumeCurve)
                              .Evaluate(_currentVelocity);
  // A rate of 30 aims at half of the clip's volume, and 60 or more at all of it. The volume moves
  // by at most 6 per second, so going from 0 to 1 takes a sixth of a second, which smooths jerky
  // turning.
  _turretSource->volume = MoveTowards(_turretSource->volume,
                                      _turretClip.Volume() * Clamp01(_turretSpeed / kLoudestTurret),
                                      kTurretFade * Time::DeltaTime());
}

// In an offline battle this is called twice for each shot: when it is fired, and when its hit is
// resolved.
void TankAudio::OnFireWithAmmo(const Def<AmmoData>& ammo) {
  // A call at the same time as the last one is dropped. Before the first shot `_lastShot` is empty
  // and equals no time, so that shot is heard.
  if (std::exchange(_lastShot, Time::Now()) == Time::Now()) return;
  PlayAt(ammo ? AnyOf(ammo->ShootClips(), _fireClip) : _fireClip, Object().Position());
}

void TankAudio::OnExplode() { PlayAt(_explodeClip, Object().Position()); }

void TankAudio::OnHit(Vector3 point, Vector3) { PlayAt(_hitClip, point); }

void TankAudio::OnHitWithAmmo(const Def<AmmoData>& ammo, Vector3 point, Vector3) {
  PlayAt(ammo ? AnyOf(ammo->HitClips(), _hitClip) : _hitClip, point);
}

void TankAudio::OnHitReceived(const Def<AmmoData>& ammo, Vector3 point, Vector3 normal) {
  // Machine gun hits on this tank make no sound here. Other hits, and those of unknown ammunition,
  // play the tank's own clip.
  if (!ammo || ammo->WeaponType() != AccessoryWeapon::MachineGun) OnHit(point, normal);
}

void TankAudio::PlayAt(const Clip& clip, Vector3 position) {
  // An unset clip must not reach `Voices`, where it would cut off a sound that is still playing.
  if (clip.Clip()) Service<Voices>().Play(clip, position);
}
