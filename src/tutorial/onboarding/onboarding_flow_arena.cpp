#include "tutorial/onboarding/onboarding_flow_arena.h"

#include "battle/session/tank_network_manager.h"
#include "core/analytics/events/tutorial.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(OnboardingFlowArena)
    .Operation("StartCheckMove", &OnboardingFlowArena::StartCheckMove)
    .Operation("StartGameTime", &OnboardingFlowArena::StartGameTime)
    .Operation("IncrementScore", &OnboardingFlowArena::IncrementScore)
    .Operation("FinishedStep0", &OnboardingFlowArena::FinishedStep0)
    .Operation("FinishedStep1", &OnboardingFlowArena::FinishedStep1)
    .Operation("ShowStep", &OnboardingFlowArena::ShowStep)
    .Operation("ShowRewardDelay", &OnboardingFlowArena::ShowRewardDelay)
    .Operation("ShowReward", &OnboardingFlowArena::ShowReward);

void OnboardingFlowArena::OnStart() {
  Analytics::StartBattleTutorial();
  OnboardingSwitches::OnStart();
}

void OnboardingFlowArena::SetUp() {
  MinimapState(false);
  KillFeedState(false);
  ScopeState(false);
}

void OnboardingFlowArena::StartCheckMove() { Start(CheckFirstMove()); }

Routine OnboardingFlowArena::CheckFirstMove() {
  while (!_inputController || _inputController->JoystickValue() == Vector2(0))
    co_await EndOfFrame{};
  _movedEvent.Raise();
}

void OnboardingFlowArena::StartGameTime() {
  const TankNetwork::GameRulesInfo* rules = Session().GameRules();
  _floatTime = rules ? static_cast<float>(rules->TimeSeconds()) : 0;
  _countTime = true;
  if (_gameHud) _gameHud->ShowGameTimeOnly();
}

void OnboardingFlowArena::OnFrame() {
  if (!_gameHud || !_countTime) return;
  if (_floatTime < 0) {
    _countTime = false;
    return _timeUpEvent.Raise();
  }
  _gameHud->UpdateGameTime(FloorToInt(_floatTime));
  _floatTime -= Time::DeltaTime();
}

void OnboardingFlowArena::IncrementScore() {
  ++_teamScore;
  if (_gameHud) _gameHud->UpdateTeamsScore(_teamScore, 0);
}

void OnboardingFlowArena::FinishedStep0() {
  if (!std::exchange(_step0Finished, true)) Analytics::TutorialBattleStep0();
}

void OnboardingFlowArena::FinishedStep1() {
  if (!std::exchange(_step1Finished, true)) Analytics::TutorialBattleStep1();
}

void OnboardingFlowArena::ShowStep(int step) {
  const Link<Image>* const steps[kSteps] = {&_steps1, &_steps2, &_steps3, &_steps4};
  if (step >= 1 && step <= kSteps && *steps[step - 1]) Start(AnimStepRoutine(*steps[step - 1]));
}

Routine OnboardingFlowArena::AnimStepRoutine(Ref<Image> target) {
  target->SetColor(_completedColor);
  for (float share = 0; target && share <= 1;) {
    co_await EndOfFrame{};
    if (!target) co_return;
    share += Time::DeltaTime() / _stepScaleAnimTime;
    target->Object().SetLocalScale(Vector3(_stepScaleAnim.Evaluate(share)));
  }
}

void OnboardingFlowArena::ShowRewardDelay() {
  constexpr float kSeconds = 3;
  _countTime = false;
  _objectiveCompleted = true;
  Invoke("ShowReward", kSeconds, [this] { ShowReward(); });
}

void OnboardingFlowArena::ShowReward() {
  _countTime = false;
  if (!_gameHud) return;
  Analytics::FinishBattleTutorial(!_objectiveCompleted);
  _gameHud->ShowBattleTutorialWindow();
}
