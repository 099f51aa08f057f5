#pragma once

#include "tutorial/onboarding/onboarding_checks.h"

// A lesson against the clock: the scene counts what the player has done as his team's score.
class OnboardingFlowArena final : public OnboardingChecks {
 public:
  Hook<> _timeUpEvent;

  void StartGameTime();
  void IncrementScore();
  // Only the first call of each counts.
  void FinishedStep0();
  void FinishedStep1();
  // The pictures of the steps that the player has to do.
  void SetSteps(std::span<const Ref<Image>> pictures);
  // Lights one of them, with a pulse. The first is 1.
  void ShowStep(int step);

  // The objective is done. Without it, `ShowReward` reports that the time was up.
  void ShowRewardDelay();
  void ShowReward();

 private:
  void OnStart() override;
  void OnFrame() override;
  void SetUp() override;
  std::array<Link<Image>*, 4> Steps() { return {&_steps1, &_steps2, &_steps3, &_steps4}; }
  Routine AnimStepRoutine(Ref<Image> target);

  int _teamScore = 0;
  bool _step0Finished = false, _step1Finished = false, _objectiveCompleted = false;
  bool _countTime = false;
  float _floatTime = 0;
  int _shownTime = -1;

  Color _completedColor{0.45f, 0.95f, 0.35f, 1};
  Curve _stepScaleAnim{{0, 1}, {0.4f, 1.35f}, {1, 1}};
  float _stepScaleAnimTime = 0.5f;
  Link<Image> _steps1, _steps2, _steps3, _steps4;
  FIELDS_AND(OnboardingChecks, _timeUpEvent, _completedColor, _stepScaleAnim, _stepScaleAnimTime,
             _steps1, _steps2, _steps3, _steps4)
};
