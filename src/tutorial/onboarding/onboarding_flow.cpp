/*
 * Carries out the single actions of the first battle: it switches controls and HUD parts, clears
 * the opening blur, watches the scope, starts the kill camera and shows the reward. `SetUp` takes
 * the controls away, and `OnboardingLesson` gives them back step by step. The place of the last
 * hit, or of the dead enemy, is kept in `_lastEnemyHitPos` until `StartKillCam` reads it.
 * `EnemyKilled` leads after a delay to `_killedDelayEvent`, on which the lesson calls
 * `ShowReward`. Work that has to wait runs in routines, the restartable ones under a name so that
 * a new call replaces the old.
 */
#include "tutorial/onboarding/onboarding_flow.h"

#include "battle/cameras/new_kill_cam.h"
#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"
#include "core/app/screen_overlay.h"
#include "core/paths/fly_path.h"
#include "engine/canvas/graphics/image.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"
#include "engine/world/component_class.h"
#include "match/hud/bars/energy_bar.h"
#include "tutorial/onboarding/onboarding_guide.h"

REGISTER_COMPONENT(OnboardingFlow)
    .Operation("ScopeButtonState", &OnboardingFlow::Read<&OnboardingFlow::ScopeButtonState>)
    .Operation("SetLimitForwardMove", &OnboardingFlow::Read<&OnboardingFlow::SetLimitForwardMove>)
    .Operation("SetEnemyEnergyBar", &OnboardingFlow::Read<&OnboardingFlow::SetEnemyEnergyBar>)
    .Operation("EnemyKilled", &OnboardingFlow::Read<&OnboardingFlow::EnemyKilled>)
    .Operation("HideSubWeapon", &OnboardingFlow::HideSubWeapon)
    .Operation("DisableTankTotation", &OnboardingFlow::DisableTankTotation)
    .Operation("UseAmmo", &OnboardingFlow::UseAmmo)
    .Operation("CancelScopeState", &OnboardingFlow::CancelScopeState)
    .Operation("StartCheckScopeState", &OnboardingFlow::StartCheckScopeState)
    .Operation("StartKillCam", &OnboardingFlow::StartKillCam)
    .Operation("Killed", &OnboardingFlow::Killed)
    .Operation("StartCameraAnim", &OnboardingFlow::StartCameraAnim)
    .Operation("ShowCamera", &OnboardingFlow::ShowCamera)
    .Operation("ShowReward", &OnboardingFlow::ShowReward)
    .Operation("ShowRewardDelay", &OnboardingFlow::ShowRewardDelay);

void OnboardingFlow::OnStart() {
  // Can start this early because the routine itself waits for a camera and an open screen.
  StartCameraAnim();
  OnboardingSwitches::OnStart();
}

void OnboardingFlow::SetUp() {
  OnboardingChecks::SetUp();
  JoystickState(false);
  TurrentState(false);
  AccoladeState(false);
  KillFeedState(false);
  MinimapState(false);
  ScopeState(false);
  if (_gameHud) _gameHud->HideAmmoSelector();
  ShotButtonState(false);
  // The bars may not exist yet. This leaves a routine waiting to hide them once they do.
  SetEnemyEnergyBar(false);
}

void OnboardingFlow::HideSubWeapon() {
  if (_gameHud) _gameHud->HideSubWeapon();
}

void OnboardingFlow::DisableTankTotation() {
  if (_inputController) _inputController->SetEnabled(false);
}

void OnboardingFlow::SetLimitForwardMove(bool limit) {
  if (_inputController) _inputController->SetLimitForwardMove(limit);
}

void OnboardingFlow::SetEnemyEnergyBar(bool show) {
  // Ends a call that is still waiting for the bars. Otherwise the hiding from `SetUp` and a later
  // showing could both run when the bars appear.
  Stop("ShowEnemyBars");
  Start("ShowEnemyBars", ShowEnemyBars(show));
}

Routine OnboardingFlow::ShowEnemyBars(bool show) {
  // The own tank is needed as well as the bars, since its user id tells which bar to leave alone.
  // All others are switched, and a bar added later keeps its state until the next call.
  co_await WaitUntil([this] {
    return _gameHud && !_gameHud->EnergyBars().empty() && _gameHud->LocalPlayerTank();
  });
  const BattleHud::PlayerId own = _gameHud->LocalPlayerTank()->UserId();
  for (const auto& [player, bar] : _gameHud->EnergyBars()) {
    if (player != own) bar->SetActive(show);
  }
}

void OnboardingFlow::UseAmmo() {
  constexpr int kShells = 10;
  if (!_playerTankController || !_playerTankController->UserProfile() || !_ammoData) return;
  // The shells go into the profile before the tank selects them, so that there is something to
  // load.
  _playerTankController->UserProfile()->AddAmmo(_ammoData, kShells, true);
  _playerTankController->SelectAmmo(_ammoData);
}

void OnboardingFlow::CancelScopeState() {
  // Does nothing while the scope is closed, so a lesson may call it without knowing whether the
  // player has opened it.
  if (_inputController && _gameHud && _gameHud->ScopeEnable()) _inputController->DeactivateScope();
}

void OnboardingFlow::StartCheckScopeState() {
  Stop("CheckScope");
  Start("CheckScope", CheckScope());
}

Routine OnboardingFlow::CheckScope() {
  // Watches for one opening only. To catch another, `StartCheckScopeState` has to be called again.
  co_await WaitUntil([this] { return _gameHud && _gameHud->ScopeEnable(); });
  _scopeEnableEvent.Raise();
}

// ---- The kill and the end.

void OnboardingFlow::EnemyHitPos(const Def<AmmoData>& ammo, Vector3 hitPos, Vector3 normal) {
  _lastEnemyHitPos = hitPos;
}

void OnboardingFlow::StartKillCam() {
  auto* camera = World::Current().FindFirst<NewKillCam>();
  // The view goes from `_killCamFrom` to the stored place, so `EnemyHitPos` or `EnemyDead` has to
  // come first.
  if (camera && _killCamFrom) camera->StartKillCam(_killCamFrom->Position(), _lastEnemyHitPos);
}

void OnboardingFlow::EnemyKilled(float time) {
  Invoke("Killed", time, [this] { Killed(); });
}

void OnboardingFlow::StartCameraAnim() {
  Stop("CameraIterationsAnim");
  Start("CameraIterationsAnim", CameraIterationsAnim());
}

// The picture clears while the player opens his eyes.
Routine OnboardingFlow::CameraIterationsAnim() {
  constexpr float kSeconds = 3;
  co_await WaitUntil([] {
    const auto* overlay = Framework::ScreenOverlay::Current();
    // Without an overlay nothing covers the picture, so a main camera is enough. Behind a closed
    // screen the player would miss the effect.
    return Camera::Main() && (!overlay || overlay->IsScreenOpen());
  });
  const Ref<BlurEffect> blur = &Camera::Main()->Object().GetOrAddComponent<BlurEffect>();
  blur->SetEnabled(true);
  // The camera and its blur may go away between two frames, so the reference is tested before each
  // use.
  for (float clock = 0; blur && clock < kSeconds; co_await EndOfFrame{}) {
    clock += Time::DeltaTime();
    // The default curve falls from 1.2 at 0 seconds to 0 at 3, the same span as `kSeconds`. If
    // only one of them changes, the blur is cut off early or stays on with nothing to show.
    blur->blurSpread = _animationCurveSpread.Evaluate(clock);
  }
  if (blur) blur->SetEnabled(false);
}

void OnboardingFlow::ShowRewardDelay() {
  constexpr float kSeconds = 3;
  Invoke("ShowReward", kSeconds, [this] { ShowReward(); });
}

void OnboardingFlow::ShowReward() {
  if (!_gameHud) return;
  // Brings back what `ShowVictory` hid, since the reward window belongs to the HUD.
  ShowHud();
  ShowCamera();
  _gameHud->ShowTutorialRewardWindow();
}

void OnboardingFlow::ShowCamera() {
  Start(GradualChangeImage());
  if (!_settlementCamera) return;
  // The camera is placed while it still waits to be switched on. Without an end transform it stays
  // where the scene has put it.
  if (_endCameraTransform) {
    _settlementCamera->SetPosition(_endCameraTransform->Position());
    _settlementCamera->SetRotation(_endCameraTransform->Rotation());
  }
  Start(ActivateSettlementCamera());
}

Routine OnboardingFlow::ActivateSettlementCamera() {
  // The black picture takes 1 second to fade, so at normal speed this camera takes over about 0.74
  // seconds after the view is clear.
  co_await Seconds{1.74};
  _settlementCamera->SetActive(true);
  // The flight is optional. If there is one, the HUD can end it through this hook.
  if (auto* flight = _settlementCamera->GetComponent<FlyPath>())
    _gameHud->StopCameraAnime.Bind(flight, &FlyPath::StopCamera);
}

// By the clock and not by the frame, or the reward would stand in the dark on a slow device.
Routine OnboardingFlow::GradualChangeImage() {
  constexpr float kSeconds = 1;
  // `Guide` dereferences a pointer that is filled in `SetUp`, so nothing may be faded before that.
  if (!IsReady()) co_return;
  const Ref<Image> black = &Guide().BlackImage();
  black->SetActive(true);
  const float start = black->Alpha();
  // Unscaled time keeps slow motion from stretching the fade.
  for (float clock = 0; clock < kSeconds; clock += Time::UnscaledDeltaTime()) {
    // Fades from the alpha that the picture has now: from 0.8, it is at 0.6 after a quarter of a
    // second.
    black->SetAlpha(start * (1 - clock / kSeconds));
    co_await EndOfFrame{};
  }
  // The loop ends before it sets an alpha of exactly 0, so this removes the last trace.
  black->SetActive(false);
}
