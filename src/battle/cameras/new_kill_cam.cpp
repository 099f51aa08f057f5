#include "battle/cameras/new_kill_cam.h"

#include "battle/cameras/game_camera.h"
#include "battle/hud.h"
#include "battle/input/input_controller.h"
#include "battle/tank/tank_controller.h"
#include "core/behaviours/render_switches.h"
#include "core/device/build_info.h"
#include "engine/audio/audio_source.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(NewKillCam);

namespace {

// A wall at the killer's back moves the camera nearer, but doesn't turn it.
void StandBehind(const SceneObject& turret, SceneObject& eye) {
  constexpr float kWay = 6, kClearance = 1;
  const Vector3 above = turret.Position() + kUp * 2.f, back = -turret.Forward();
  eye.SetPosition(above + back * kWay);
  eye.LookAt(turret.Position());
  const auto wall =
      Service<Physics>().Raycast(above, back, kWay + kClearance, Layers::Mask(Layers::Wall));
  if (wall) eye.SetPosition(above + back * (wall->distance - kClearance));
}

}  // namespace

void NewKillCam::ShowKill(TankController& killer, TankController& victim) {
  Camera& camera = *Camera::Main();
  if (auto* orbit = camera.GetComponent<GameCamera>()) orbit->DisableOrbit();
  const SceneObject& turret = killer.Turret();
  if (!killer.IsOwnTank() || killer.ScopeActive()) {
    // In the scope view the player's own tank is hidden, and it may be the killer or the victim.
    if (auto* controls = World::Current().FindFirst<InputController>()) controls->DeactivateScope();
    camera.fieldOfView = GameCamera::kFieldOfView;
    Hud().UpdateScope(false, 0, killer.MaxScopeLevel());
    StandBehind(turret, camera.Object());
  }
  Hud().DisableCanvas();
  _OnFinish.Bind(&victim, &TankController::Explode);
  _OnFinish.Bind(this, [] { Hud().EnableCanvas(); });
  StartKillCam(turret.Position(), victim.Position() + kUp * 1.2f);
}

void NewKillCam::StartKillCam() { StartKillCam(_moveFrom->Position(), _moveTo->Position()); }

void NewKillCam::StartKillCam(Vector3 from, Vector3 to) {
  constexpr int kQualityForBlur = 2;
  _mainCam = Camera::Main();
  _mainCam->ResetViewMatrix();
  _mainCam->nearClip = 0.1f;
  if (Service<QualityLevel>().CurrentLevelNumber() >= kQualityForBlur)
    _motionBlur = &_mainCam->Object().GetOrAddComponent<MotionBlur>();
  StopAll();
  Start(GoKillCamRoutine(from, to));
}

// Whoever tunes the curves can start the flight here.
void NewKillCam::OnFrame() {
  if (!_moveFrom || !_moveTo || !Service<Input>().Down(Key::H)) return;
  const auto* build = ZRV::Core::BuildInfo::Data();
  if (build && build->IsEngineDevelopment) StartKillCam();
}

// A battle that is left in mid-flight must not leave the menus in slow motion.
void NewKillCam::OnDisabled() {
  if (std::exchange(_flying, false)) Time::SetScale(1);
}

Routine NewKillCam::GoKillCamRoutine(Vector3 from, Vector3 to) {
  _flying = true;
  _bulletObject->SetActive(true);
  _bulletAudioSource->Play();
  co_await Fly(from, to);

  _flying = false;
  Time::SetScale(1);
  _bulletObject->SetActive(false);
  _OnFinish.Raise();
  _OnFinish.Clear();
  co_await ShakeOut();
}

Routine NewKillCam::Fly(Vector3 from, Vector3 to) {
  // In degrees per second. The orbit runs in real time, the others in the slowed game time.
  constexpr float kOrbitSpeed = 12, kSpinSpeed = 100, kTurnSpeed = 6 * kRadToDeg;
  constexpr float kLetGoAt = 0.8f;
  const float startFov = _mainCam->fieldOfView;
  // Where the camera would stand, seen from the shell, if it did not close in.
  Vector3 orbit = _mainCam->Object().Position() - from;

  for (float elapsed = 0; elapsed < _time;) {
    elapsed += Time::DeltaTime();
    const float progress = elapsed / _time;
    const Vector3 shell = Lerp(from, to, _bullet.Evaluate(progress));
    SceneObject& eye = _mainCam->Object();
    if (progress < kLetGoAt) {
      const Quaternion turn = AngleAxis(kOrbitSpeed * Time::UnscaledDeltaTime(), kUp);
      orbit = turn * orbit;
      eye.SetPosition(
          shell + Lerp(orbit, Normalized(orbit), _interpolateMainCamToBullet.Evaluate(progress)));
      eye.SetRotation(turn * eye.Rotation());
    } else {
      eye.SetRotation(RotateTowards(eye.Rotation(), LookRotation(to - eye.Position()),
                                    kTurnSpeed * Time::DeltaTime()));
    }
    _bulletObject->SetPosition(shell);
    _bulletObject->SetRotation(LookRotation(to - from) * AngleAxis(kSpinSpeed * elapsed, kForward));
    Dress(progress, startFov);
    co_await EndOfFrame{};
  }
}

void NewKillCam::Dress(float progress, float startFov) {
  _mainCam->fieldOfView = startFov + _camFOVIntensity * _camFov.Evaluate(progress);
  if (_motionBlur) _motionBlur->blurAmount = _motionBlurCurve.Evaluate(progress) * _blurIntensity;
  Time::SetScale(_timeScale.Evaluate(progress));
  _bulletAudioSource->volume =
      std::max(_bulletAudioSource->volume - _soundVolumeDecay * Time::DeltaTime(), 0.f);
}

Routine NewKillCam::ShakeOut() {
  const Vector3 rest = _mainCam->Object().Position();
  for (float elapsed = 0; elapsed < _shakeTime;) {
    elapsed += Time::DeltaTime();
    const float reach = Lerp(_shakeIntensity, 0, elapsed / _shakeTime);
    _mainCam->Object().SetPosition(rest + Random::Shared().InsideUnitSphere() * reach);
    co_await EndOfFrame{};
  }
}
