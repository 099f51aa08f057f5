#include "battle/cameras/new_kill_cam.h"

#include "battle/cameras/game_camera.h"
#include "battle/cameras/shot_view.h"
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

// From the side, the shell is first seen as it leaves the gun, which may reach to a victim right
// before it.
Vector3 MuzzleOf(Vector3 turret, Vector3 target) {
  constexpr float kGunHeight = 0.4f, kGunLength = 4;
  const Vector3 breech = turret + kUp * kGunHeight;
  return MoveTowards(breech, target, std::min(kGunLength, glm::distance(breech, target) / 2));
}

// The share of the flight after which the camera stays behind and turns to the victim.
constexpr float kStaysFrom = 0.8f;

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
  constexpr float kSpinSpeed = 100;   // In degrees per second of the slowed game time.
  constexpr float kJoinedBy = 0.35f;  // When the camera has come to the clearest side.
  const float startFov = _mainCam->fieldOfView;
  const Vector3 start = _mainCam->Object().Position();
  const Quaternion startTurn = _mainCam->Object().Rotation();
  ShellChase chase(from, start, startTurn);
  std::optional<ShotView> clearest;
  if (!IsClear(chase, from, to)) {
    from = MuzzleOf(from, to);
    clearest.emplace(from, to, start);
  }

  for (float elapsed = 0; elapsed < _time;) {
    elapsed += Time::DeltaTime();
    const float progress = elapsed / _time;
    const Vector3 shell = Lerp(from, to, _bullet.Evaluate(progress));
    SceneObject& eye = _mainCam->Object();
    if (clearest) {
      const float joined = SmoothStep(0, 1, progress / kJoinedBy);
      eye.SetPosition(Lerp(start, clearest->EyeFor(shell), joined));
      eye.SetRotation(Slerp(startTurn, clearest->TurnFrom(eye.Position(), shell), joined));
    } else if (progress < kStaysFrom) {
      chase.Follow(shell, Time::UnscaledDeltaTime());
      eye.SetPosition(chase.Eye(_interpolateMainCamToBullet.Evaluate(progress)));
      eye.SetRotation(chase.Turn());
    } else {
      TurnTo(to);
    }
    _bulletObject->SetPosition(shell);
    _bulletObject->SetRotation(LookRotation(to - from) * AngleAxis(kSpinSpeed * elapsed, kForward));
    Dress(progress, startFov);
    co_await EndOfFrame{};
  }
}

// Flies ahead in thought. At first the shell is still inside the killer's tank.
bool NewKillCam::IsClear(ShellChase chase, Vector3 from, Vector3 to) const {
  constexpr float kStep = 1 / 60.f, kLooksFrom = 0.35f;
  constexpr int kMostSteps = 600;
  float progress = 0;
  Vector3 eye(0);
  for (int step = 0; progress < kStaysFrom && step < kMostSteps; ++step) {
    progress += kStep * _timeScale.Evaluate(progress) / _time;
    const Vector3 shell = Lerp(from, to, _bullet.Evaluate(progress));
    chase.Follow(shell, kStep);
    eye = chase.Eye(_interpolateMainCamToBullet.Evaluate(progress));
    if (progress > kLooksFrom && (IsHidden(shell, eye) || IsHidden(to, eye))) return false;
  }
  return !TanksAround(eye);
}

void NewKillCam::TurnTo(Vector3 target) {
  constexpr float kDegreesPerSecond = 6 * kRadToDeg;
  SceneObject& eye = _mainCam->Object();
  const Quaternion turn = RotateTowards(eye.Rotation(), LookRotation(target - eye.Position()),
                                        kDegreesPerSecond * Time::DeltaTime());
  eye.SetRotation(LookRotation(turn * kForward));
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
