#pragma once

#include "tutorial/onboarding/onboarding_checks.h"

// A lesson about the turret: the player turns it far to the left, where the flow then holds it.
class OnboardingFlowInverted final : public OnboardingChecks {
 public:
  Hook<> _angleReachedEvent, _restoreCameraEvent, _forwardRotationFinishedEvent;

  void ReleaseTurretLock() { _lockTurret = false; }
  // The first takes about a second.
  void PlayerTankLookForward();
  void PlayerTankLookForwardNow();
  void RestoreCameraDelay();
  void RestoreCamera() { _restoreCameraEvent.Raise(); }

  void FinishedStep1();
  void FinishedStep2();
  void FinishedStep3();

  void ShowRewardDelay();
  void ShowReward();

 private:
  void OnStart() override;
  void OnFrame() override;
  void SetUp() override;
  Routine TurnForward();

  bool _angleReached = false, _lockTurret = false;
  FIELDS_AND(OnboardingChecks, _angleReachedEvent, _restoreCameraEvent,
             _forwardRotationFinishedEvent)
};
