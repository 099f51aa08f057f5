/*
 * Runs a lesson in which the player turns the turret past a given angle, where it is then held
 * until the scene lets it go or turns it forward. `OnFrame` watches the angle and holds the turret
 * through forced input; `_lockTurret` decides whether it does. `PlayerTankLookForward` gives up
 * the hold and turns the turret back over a second, with an event at the end. The remaining calls
 * report steps and show the reward.
 */
#include "tutorial/onboarding/onboarding_flow_inverted.h"

#include "core/analytics/events/tutorial.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(OnboardingFlowInverted)
    .Operation("ReleaseTurretLock", &OnboardingFlowInverted::ReleaseTurretLock)
    .Operation("PlayerTankLookForward", &OnboardingFlowInverted::PlayerTankLookForward)
    .Operation("PlayerTankLookForwardNow", &OnboardingFlowInverted::PlayerTankLookForwardNow)
    .Operation("RestoreCameraDelay", &OnboardingFlowInverted::RestoreCameraDelay)
    .Operation("FinishedStep1", &OnboardingFlowInverted::FinishedStep1)
    .Operation("FinishedStep2", &OnboardingFlowInverted::FinishedStep2)
    .Operation("FinishedStep3", &OnboardingFlowInverted::FinishedStep3)
    .Operation("ShowRewardDelay", &OnboardingFlowInverted::ShowRewardDelay)
    .Operation("ShowReward", &OnboardingFlowInverted::ShowReward);

namespace {

// The hold lies 10 beyond the threshold, so a held turret stays clearly past the angle that it had
// to reach.
constexpr float kThreshold = -45, kHeldAt = -55;

}  // namespace

void OnboardingFlowInverted::OnStart() {
  Analytics::StartTutorial();
  OnboardingSwitches::OnStart();
}

void OnboardingFlowInverted::SetUp() {
  OnboardingChecks::SetUp();
  JoystickState(false);
  TurrentState(false);
  MinimapState(false);
  ScopeState(false);
  if (_gameHud) _gameHud->HideAmmoSelector();
  ShotButtonState(false);
}

void OnboardingFlowInverted::OnFrame() {
  if (!_inputController) return;
  // `_angleReached` stays set, so the event comes once. At -45 nothing happens yet; at -46 the
  // turret is caught and forced to -55.
  if (!_angleReached && _inputController->TurretRotation() < kThreshold) {
    _angleReached = _lockTurret = true;
    // The lock is set before the event, so a handler that releases it has its way in this same
    // frame.
    _angleReachedEvent.Raise();
  }
  if (_lockTurret) _inputController->ForceInput(kHeldAt, false);
}

void OnboardingFlowInverted::PlayerTankLookForward() {
  // Has to come first, or `OnFrame` would force the turret back to -55 while the routine turns it.
  _lockTurret = false;
  Stop("TurnForward");
  Start("TurnForward", TurnForward());
}

Routine OnboardingFlowInverted::TurnForward() {
  if (!_inputController) co_return;
  const float from = _inputController->TurretRotation();
  for (float share = 0; share < 1;) {
    share += Time::DeltaTime();
    // `share` grows by 1 a second. From -55, the turret is at -27.5 after half a second.
    _inputController->ForceInput(LerpAngle(from, 0, share), false);
    co_await EndOfFrame{};
  }
  // A run that is replaced by a new call is stopped before this point, so only the last one
  // reports its end.
  _forwardRotationFinishedEvent.Raise();
}

void OnboardingFlowInverted::PlayerTankLookForwardNow() {
  // Forces the input once and leaves the lock alone: while that is set, the next frame turns the
  // turret back to -55.
  if (_inputController) _inputController->ForceInput(0, false);
}

void OnboardingFlowInverted::RestoreCameraDelay() {
  Invoke("RestoreCamera", 2, [this] { RestoreCamera(); });
}

void OnboardingFlowInverted::FinishedStep1() { Analytics::TutorialStep1(); }
void OnboardingFlowInverted::FinishedStep2() { Analytics::TutorialStep2(); }
void OnboardingFlowInverted::FinishedStep3() { Analytics::TutorialStep3(); }

void OnboardingFlowInverted::ShowRewardDelay() {
  Invoke("ShowReward", 2, [this] { ShowReward(); });
}

void OnboardingFlowInverted::ShowReward() {
  // Without a HUD there is no window to show, and the finish is not reported either.
  if (!_gameHud) return;
  Analytics::FinishTutorial();
  ShowHud();
  _gameHud->Hide();
  _gameHud->ShowTutorialRewardWindow();
}
