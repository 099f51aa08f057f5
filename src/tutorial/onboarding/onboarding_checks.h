#pragma once

#include "tutorial/onboarding/onboarding_switches.h"

class OnboardingGuide;
class OnboardingSignalEnemy;

// Watches what the player does in the onboarding, and shows him what to do.
//
// A check raises its event when he has done something. A *scheduled* check raises the event of its
// tip whenever he has not done the expected thing for a while.
class OnboardingChecks : public OnboardingSwitches {
 public:
  enum class TipsType { MOVE, DRAG, FIRE };

  Hook<> _movedEvent, _aimToEnemyEvent;
  Hook<> _noMovementEvent, _movedEvent2;
  Hook<> _dragLeftTipsEvent, _dragRightTipsEvent, _dragTipsHideEvent;
  Hook<> _fireTipsEvent, _fireTipsHideEvent;

  void StartCheckMove();
  // The check is passed when the sight has rested on a tank for this long.
  void StartCheckAnimEnemy(float time);
  // A negative period brings the first tip at once.
  void StartCheckMoveTask(float time) { StartScheduled(TipsType::MOVE, time); }
  void StartCheckDargTask(float time) { StartScheduled(TipsType::DRAG, time); }
  void StartCheckFireTask(float time) { StartScheduled(TipsType::FIRE, time); }
  // Ends all running checks.
  void StopCheckScheduledTask() { ++_checkScheduledTask; }
  void Fire() { _fired = true; }
  bool AimsAtTank() const;

  // Marks the stick, and shows which way to push it.
  void JoystickEffectState(bool state);
  // The arrows point there while the player looks elsewhere.
  void PointArrowsTo(SceneObject& target);
  // From now on, no arrow points to the enemy.
  void FinishTutorial() { _step4Finished = true; }
  bool TutorialFinished() const { return _step4Finished; }
  OnboardingGuide& Guide() const;

 protected:
  void SetUp() override;

 private:
  Routine CheckFirstMove();
  Routine CheckAim(float time);
  void StartScheduled(TipsType type, float time);
  Routine CheckScheduled(TipsType type, float time);
  bool IsReach(TipsType type) const;
  void RaiseTip(TipsType type) const;
  void RaiseHide(TipsType type);
  Vector3 TurretAngles() const;

  int _checkScheduledTask = 0;  // Counts the stops, so a new check does not revive an old one.
  bool _fired = false, _step4Finished = false;
  Vector3 _laseTurretEuler{0};
  Ref<OnboardingGuide> _guide;

  Link<OnboardingSignalEnemy> _onboardingSignalEnemy;
  Vector2 _joystickSizeOffset{1.7f, 1.7f};  // The glow's size, in sizes of the stick.
  FIELDS(_movedEvent, _aimToEnemyEvent, _noMovementEvent, _movedEvent2, _dragLeftTipsEvent,
         _dragRightTipsEvent, _dragTipsHideEvent, _fireTipsEvent, _fireTipsHideEvent,
         _onboardingSignalEnemy, _joystickSizeOffset)
};
