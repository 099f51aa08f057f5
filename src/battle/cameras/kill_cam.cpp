/*
 * Runs a showing through two states, `_running` for the flight and `_death` for what follows the
 * hit, which `OnFrame` advances. `Show` fills `_shot` anew, `Hit` switches from the first state to
 * the second, and the second lasts until the camera is disabled or shown again. The stages share
 * `_baseCamera` and the global time scale. In flight the shell moves in slowed game time, while
 * the camera's sway and turning count real seconds.
 */
#include "battle/cameras/kill_cam.h"

#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(KillCam);
REGISTER_COMPONENT(StartKillCam);

void StartKillCam::OnStart() {
  Invoke("Show", 5, [this] { _killCam->Show(*_start, *_end, Vector3(0)); });
}

Camera& KillCam::MainCamera() const { return *_baseCamera->GetComponent<Camera>(); }

// The rig's camera stays off until `Show` turns it on. The rest is done once: the existence of
// `_bullet` marks that the cameras are collected, inactive ones included. The rig needs at least
// one camera, or `at(0)` throws.
void KillCam::OnEnabled() {
  _baseCamera->SetActive(false);
  if (_bullet) return;
  for (Camera* camera : Object().GetComponentsInChildren<Camera>(Search::IncludeInactive))
    _cameras.emplace_back(camera);
  _camStartFOV = _cameras.at(0)->fieldOfView;
  _bullet = &Instantiate(_bulletTemplate, &Object());
  _bullet->SetActive(false);
}

// The time scale is global, so a showing that is cut short must give back normal speed here.
void KillCam::OnDisabled() {
  if (_running || _death) Time::SetScale(1);
  _running = _death = false;
}

void KillCam::Show(const SceneObject& start, SceneObject& target, Vector3 hitPoint) {
  // Comes first, because `OnEnabled` creates the shell and reads the starting field of view, which
  // are used below.
  SetActive(true);
  isHitable = _running = true;
  _death = false;
  const float distance = glm::distance(target.Position(), start.Position());
  // A start offset of 2 over a distance of 40 begins the flight at 0.05. At zero distance it
  // begins at 1, so the next frame is already the hit.
  _shot = {.target = &target,
           .hitPoint = hitPoint,
           .startPosition = start.Position(),
           .normalPosition = distance > 0 ? _bulletStartOffset / distance : 1,
           .camOffset = {_camSideAmplitude, 0},
           .camOffsetVelocity = _startOffsetVelocity * _camSideSpeed};

  _baseCamera->SetActive(true);
  _baseCamera->SetPosition(_startPos->Position() + _startPos->Rotation() * _startOffset);
  _baseCamera->SetRotation(_startPos->Rotation());
  SetFieldOfView(_camStartFOV);
  _bullet->SetActive(true);
  _bullet->SetPosition(start.Position());
  _bullet->SetRotation(start.Rotation());
  Time::SetScale(_timeScaleCurve.Evaluate(0));
}

void KillCam::ShowDelay(SceneObject& target) {
  SetActive(true);
  // The target may be gone when the delay ends, so it is held by reference and checked.
  Invoke("Show", 0.05f, [this, target = Ref(&target)] {
    if (target) Show(*target);
  });
}

void KillCam::Reset() {
  Time::SetScale(1);
  if (ActiveInHierarchy()) Start(HideAfterFrame());
}

Routine KillCam::HideAfterFrame() {
  co_await EndOfFrame{};
  Hide();
}

void KillCam::OnFrame() {
  if (!_shot.target) return;
  // The cap keeps a long frame from throwing the eased camera motion too far.
  const float realSeconds = std::min(Time::UnscaledDeltaTime(), 0.02f);
  if (_running) {
    MoveShell(realSeconds);
    ChaseShell(realSeconds);
    if (_shot.normalPosition >= 1) Hit(realSeconds);
  }
  // This is no `else`: `Hit` sets `_death`, so what follows the hit begins in the same frame.
  if (!_death) return;
  SetBlurs(0, 0);
  _endPos ? Restore() : Drift(realSeconds);
  _shot.deathTime += Time::DeltaTime();
}

// Progress is a share of the way, so equal speeds take equal time at any distance. The first step
// from 0 is the exception: dividing by the distance makes it equally long in world units, so over
// 25 units it covers 3 times the usual share, and over 150 half of it. The aim is read anew each
// frame, so the shell follows a moving target.
void KillCam::MoveShell(float realSeconds) {
  constexpr float kFirstLeap = 75;
  const Vector3 aim = _shot.Aim();
  _shot.bulletSpeed = Lerp(_shot.bulletSpeed, _bulletSpeed, realSeconds * _bulletAcceleration);
  float& progress = _shot.normalPosition;
  const float leap = progress > 0 ? 1 : kFirstLeap / glm::distance(aim, _shot.startPosition);
  progress = std::min(1.f, progress + _shot.bulletSpeed * Time::DeltaTime() * leap);

  _bullet->SetRotation(LookRotation(aim - _shot.startPosition));
  _bullet->SetPosition(Lerp(_shot.startPosition, aim, progress));
  _bullet->SetActive(progress > 0);
  Time::SetScale(_timeScaleCurve.Evaluate(progress));
}

void KillCam::ChaseShell(float realSeconds) {
  const float progress = _shot.normalPosition;
  SetBlurs(_motionBlurCurve.Evaluate(progress), _blurCurve.Evaluate(progress));
  SetFieldOfView(Lerp(_camStartFOV, _camEndFOV, progress));
  Vector3& sway = _shot.camOffset;
  if (progress > 0.02f) {
    // The pull grows with the offset and points against it, as in a spring, so the camera swings
    // from side to side.
    _shot.camOffsetVelocity -= sway * _camSideFriction * realSeconds;
    sway += _shot.camOffsetVelocity * realSeconds;
  }

  SceneObject& eye = *_baseCamera;
  const Vector3 shell = _bullet->Position(), ahead = _bullet->Forward();
  eye.SetPosition(shell - ahead * _followDistance.Evaluate(progress) + _bullet->Rotation() * sway);
  // Tips the camera toward the side it has swung to. The default offset of (0.6, 0.3) has a length
  // of about 0.67, which at a roll of 0.2 adds 0.13 of the right vector to the upward one.
  const Vector3 up = kUp + eye.Right() * Sign(sway.x) * glm::length(sway) * _camRoll;
  const Quaternion look = LookRotation(shell + ahead * _camLookForward - eye.Position(), up);
  eye.SetRotation(Slerp(eye.Rotation(), look, realSeconds * _camLookSpeed));
}

void KillCam::Hit(float realSeconds) {
  _running = false;
  _death = true;
  // Carries the slow motion over into the drift: at a time scale of 0.3, a frame within the cap
  // gives 0.3 of `_bulletVelocity`. A frame without real time would divide by zero, so the
  // velocity then stays 0.
  if (realSeconds > 0) _shot.velocity = _bulletVelocity * Time::DeltaTime() / realSeconds;
  SceneObject& eye = *_baseCamera;
  // `Show` has set `isHitable`, so the defaults pull the eye back by 0.05 * 150, or 7.5 units.
  eye.SetPosition(eye.Position() - eye.Forward() * _hitViewPullback * HitableExtraPullBack());
  _shot.restoreStartPos = eye.Position();
  // `Drift` turns toward `deathLookTarget` even when it doesn't choose a new one, so it needs the
  // present rotation to begin with.
  _shot.restoreStartRot = _shot.deathLookTarget = eye.Rotation();
  Time::SetScale(Time::Scale() * HitableEndTimeScale());
  _bullet->SetActive(false);
  Finished.Raise();
}

void KillCam::Restore() {
  const float seconds = Time::UnscaledDeltaTime();
  const float share = _restoreCurve.Evaluate(_shot.restoreTime += seconds);
  // Closes part of the remaining gap each frame, with the defaults 3.6% in 0.02 seconds. The speed
  // thus nears 1 gradually, and `OnDisabled` or `Reset` sets it exactly.
  Time::SetScale(Lerp(Time::Scale(), 1, _timeScaleRecoverSpeed * seconds * HitableEndTimeScale()));
  SetFieldOfView(Lerp(MainCamera().fieldOfView, _camEndFOV, share));
  // Position and rotation are blended from those saved at the hit, so the curve alone sets the
  // pace: with the default curve, half the way is done after half a real second.
  _baseCamera->SetPosition(Lerp(_shot.restoreStartPos, _endPos->Position(), share));
  _baseCamera->SetRotation(Nlerp(_shot.restoreStartRot, _endPos->Rotation(), share));
  Shake();
}

void KillCam::Drift(float realSeconds) {
  const float seconds = Time::DeltaTime();
  Time::SetScale(
      Lerp(Time::Scale(), 1, _timeScaleRecoverSpeed * realSeconds * HitableEndTimeScale()));
  SetFieldOfView(_deathFOVCurve.Evaluate(_deathFOVSpeed * _shot.deathTime) * _deathFOVIntensity);
  Shake();

  SceneObject& eye = *_baseCamera;
  Vector3 evade(0);
  // While the camera still watches the target, it also evades it. The push weakens with distance:
  // with the defaults it has 0.75 of its strength at 5 units and none at 20, and beyond that it
  // reverses. Afterwards `evade` is 0, so the velocity dies down and the last look direction is
  // kept.
  if (_shot.deathTime + seconds <= _deathCamLookDuration) {
    const Vector3 toTarget = _shot.Aim() - eye.Position();
    evade = (eye.Forward() * _deathCamEvade + eye.Right() * _deathCamRotate * _detahCamDirection) *
            (1 - glm::length(toTarget) / _deathCamMaxDistance);
    _shot.deathLookTarget = LookRotation(toTarget);
  }
  _shot.velocity += (evade - _shot.velocity) * _deathCamFriction * seconds;
  eye.SetPosition(eye.Position() + _shot.velocity * seconds);
  eye.SetRotation(Slerp(eye.Rotation(), _shot.deathLookTarget, _camLookSpeed * seconds));
}

// The reach falls evenly to 0, by default from 0.2 to 0.1 after a quarter of a second of game
// time. `Restore` sets the position anew before each jolt, so jolts don't add up there; in `Drift`
// they remain in the position.
void KillCam::Shake() {
  if (_shot.deathTime >= _deathCamShakeDuration) return;
  const float reach = _deathCamShakeIntensity * (1 - _shot.deathTime / _deathCamShakeDuration);
  _baseCamera->SetPosition(_baseCamera->Position() + Random::Shared().InsideUnitSphere() * reach);
}

// Weak blurs are switched off rather than drawn faintly, and a rig without these effects works
// too.
void KillCam::SetBlurs(float radial, float spread) {
  constexpr float kNoticeable = 0.1f;
  if (auto* blur = _baseCamera->GetComponent<RadialBlur>()) {
    blur->strength = radial;
    blur->SetEnabled(radial > kNoticeable);
  }
  if (auto* blur = _baseCamera->GetComponent<BlurEffect>()) {
    blur->blurSpread = spread;
    blur->SetEnabled(spread > kNoticeable);
  }
}

void KillCam::SetFieldOfView(float degrees) {
  for (const Ref<Camera>& camera : _cameras) camera->fieldOfView = degrees;
}
