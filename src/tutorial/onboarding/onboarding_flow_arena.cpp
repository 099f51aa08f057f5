/*
 * Runs a lesson against the clock: it counts down the time from the match rules, keeps the score,
 * lights the pictures of finished steps and reports to the analytics. Nothing is counted until
 * `StartGameTime` is called. From then on, `OnFrame` either runs the clock out and raises
 * `_timeUpEvent`, or one of the reward calls stops it first. `_objectiveCompleted` carries the
 * outcome to the final report.
 */
#include "tutorial/onboarding/onboarding_flow_arena.h"

#include "battle/session/tank_network_manager.h"
#include "core/analytics/events/tutorial.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(OnboardingFlowArena)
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
  OnboardingChecks::SetUp();
  MinimapState(false);
  KillFeedState(false);
  ScopeState(false);
}

void OnboardingFlowArena::StartGameTime() {
  const TankNetwork::GameRulesInfo* rules = Session().GameRules();
  // Without rules the clock starts at 0: one frame shows 0, and a following one raises the time-up
  // event.
  _floatTime = rules ? static_cast<float>(rules->TimeSeconds()) : 0;
  _countTime = true;
  if (_gameHud) _gameHud->ShowGameTimeOnly();
}

void OnboardingFlowArena::OnFrame() {
  if (!_gameHud || !_countTime) return;
  if (_floatTime < 0) {
    // Cleared before the event, so that it comes once and a handler may start the clock again.
    _countTime = false;
    return _timeUpEvent.Raise();
  }
  // The HUD counts down aloud with each call.
  const int seconds = FloorToInt(_floatTime);
  // Calls the HUD only when the whole second changes: 59.9 and 59.1 both give 59. The initial -1
  // lets even a first value of 0 through.
  if (std::exchange(_shownTime, seconds) != seconds) _gameHud->UpdateGameTime(seconds);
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

void OnboardingFlowArena::SetSteps(std::span<const Ref<Image>> pictures) {
  const auto steps = Steps();
  // The shorter list decides. With three pictures, the fourth step keeps the one it had.
  for (size_t i = 0; i < std::min(steps.size(), pictures.size()); ++i) *steps[i] = pictures[i];
}

void OnboardingFlowArena::ShowStep(int step) {
  const auto steps = Steps();
  // Steps count from 1, so step 1 is at index 0. A number outside 1 to 4 or a step without a
  // picture is ignored.
  if (step >= 1 && step <= std::ssize(steps) && *steps[step - 1])
    Start(AnimStepRoutine(*steps[step - 1]));
}

Routine OnboardingFlowArena::AnimStepRoutine(Ref<Image> target) {
  target->SetColor(_completedColor);
  for (float share = 0; target && share <= 1;) {
    co_await EndOfFrame{};
    // The picture may have gone during the wait.
    if (!target) co_return;
    // With the default 0.5 seconds, a frame of 0.1 adds 0.2, so the peak of 1.35 at share 0.4
    // comes after 0.2 seconds.
    share += Time::DeltaTime() / _stepScaleAnimTime;
    target->Object().SetLocalScale(Vector3(_stepScaleAnim.Evaluate(share)));
  }
}

void OnboardingFlowArena::ShowRewardDelay() {
  constexpr float kSeconds = 3;
  // Stops the clock now, or the time could still run out during the 3 seconds before the window.
  _countTime = false;
  _objectiveCompleted = true;
  Invoke("ShowReward", kSeconds, [this] { ShowReward(); });
}

void OnboardingFlowArena::ShowReward() {
  _countTime = false;
  if (!_gameHud) return;
  // True tells that the lesson ended without its objective.
  Analytics::FinishBattleTutorial(!_objectiveCompleted);
  _gameHud->ShowBattleTutorialWindow();
}
